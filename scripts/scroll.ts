import type {Page} from '@playwright/test'
import {slowDown} from './slowDown'

/** Three seconds of scrolling, backwards where the speed is below zero, as the browser itself does it, and how the program's frames went meanwhile. */
export async function scroll(page: Page, speed: number, way: 'xDistance' | 'yDistance' = 'yDistance') {
  const devtools = await slowDown(page)
  const frames = page.evaluate(watchFrames, 3000)
  await devtools.send('Input.synthesizeScrollGesture', {
    x: 200,
    y: 400,
    // Arabic pages go on at the left.
    [way]: way === 'xDistance' ? 3 * speed : -3 * speed,
    speed: Math.abs(speed),
    gestureSourceType: 'mouse',
    preventFling: true,
  })
  await devtools.detach()
  return frames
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
