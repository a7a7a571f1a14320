import type {Page} from '@playwright/test'
import {slowDown} from './slowDown'

const duration = 3000

/** Scrolling for a while with a wheel, backwards where the speed is below zero, as the browser itself does it, and how the program's frames went meanwhile. */
export async function scroll(page: Page, speed: number, way: 'xDistance' | 'yDistance' = 'yDistance') {
  const devtools = await slowDown(page)
  const frames = page.evaluate(watchFrames, duration)
  await devtools.send('Input.synthesizeScrollGesture', {
    x: 200,
    y: 400,
    // Arabic pages go on at the left.
    [way]: (way === 'xDistance' ? 1 : -1) * (duration / 1000) * speed,
    speed: Math.abs(speed),
    gestureSourceType: 'mouse',
    preventFling: true,
  })
  await devtools.detach()
  return frames
}

/** The same with a finger, which pushes the page down or up again and again. */
export async function swipe(page: Page, way: 'down' | 'up') {
  const devtools = await slowDown(page)
  const frames = page.evaluate(watchFrames, duration)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    devtools.send('Input.dispatchTouchEvent', {type, touchPoints: y === undefined ? [] : [{x: 200, y}]})
  const end = Date.now() + duration
  while (Date.now() < end) {
    const [start, step] = way === 'down' ? [200, 50] : [700, -50]
    await touch('touchStart', start)
    for (let count = 1; count <= 10; count++) {
      await touch('touchMove', start + count * step)
      await page.waitForTimeout(10)
    }
    await touch('touchEnd')
    await page.waitForTimeout(100)
  }
  const result = await frames
  await devtools.detach()
  return result
}

/** Runs in the page. */
async function watchFrames(duration: number) {
  const lengths: number[] = []
  let empty = 0
  const start = performance.now()
  for (let last = start; last - start < duration; ) {
    const now = await new Promise<number>(requestAnimationFrame)
    lengths.push(Math.round(now - last))
    last = now
    if (!document.elementFromPoint(200, 400)?.textContent) empty++
  }
  lengths.sort((a, b) => a - b)
  return {
    'median (ms)': lengths[Math.floor(lengths.length / 2)]!,
    'longest (ms)': lengths.at(-1)!,
    'over 50 ms': lengths.filter(length => length > 50).length,
    'without rows': empty,
  }
}
