import type {Page} from '@playwright/test'
import {expect, test} from './test'

test.use({viewport: {width: 412, height: 5000}})

test('a window that is higher than a list’s first page is filled without scrolling', async ({
  page,
  signIn,
}) => {
  await signIn('0911000001')
  const lastPage = page.waitForRequest(request => request.postDataJSON()?.variables?.input?.offset === 60)
  await page.goto('/supervisor/galleries')
  await lastPage
})

test('the row opens that was under the finger, also when the list moves meanwhile', async ({
  page,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/students')
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchEnd', ...touchPoints: {x: number; y: number}[]) =>
    devtools.send('Input.dispatchTouchEvent', {type, touchPoints})
  const row = page.getByRole('button', {name: /\d{5}/}).nth(2)
  const number = (await row.textContent())!.match(/\d{5}/)![0]
  /** The row goes while a finger is on it, and comes back when that has left. */
  const {x, y} = (await row.boundingBox())!
  await touch('touchStart', {x: x + 100, y: y + 30})
  const place = await row.evaluateHandle(one => {
    const {parentElement: place} = one
    one.remove()
    return {place: place!, one}
  })
  await touch('touchEnd')
  await place.evaluate(({place, one}) => place.append(one))

  for (const isTouch of [true, false]) {
    const {x, y} = (await row.boundingBox())!
    const place = {x: x + 100, y: y + 30}
    if (isTouch) await touch('touchStart', place)
    else {
      await page.mouse.move(place.x, place.y)
      await page.mouse.down()
    }
    await page
      .getByRole('button', {name: /\d{5}/})
      .first()
      .evaluate(
        (first, margin) => {
          first.style.marginTop = `${margin}px`
        },
        isTouch ? 84 : 0,
      )
    if (isTouch) await touch('touchEnd')
    else await page.mouse.up()
    await expect(page).toHaveURL('/supervisor/students/detail')
    await expect(page.getByText(number).filter({visible: true})).toHaveCount(1)
    await page.goBack()
    await expect(row).toBeVisible()
  }
})

/** Opens the list, and returns its scrolling element. */
async function openStudents(page: Page) {
  await page.goto('/supervisor/students')
  const first = page.getByRole('button', {name: /\d{5}/}).first()
  await first.waitFor()
  return first.evaluateHandle(row => {
    let list = row.parentElement!
    while (getComputedStyle(list).overflowY !== 'auto') list = list.parentElement!
    return list
  })
}

test.describe('on a phone', () => {
  test.use({viewport: {width: 412, height: 892}})

  test('a list that is scrolled faster than it is drawn goes as far as it is scrolled', async ({
    page,
    signIn,
  }) => {
    await signIn('0911000001')
    const list = await openStudents(page)
    const height = () => list.evaluate(list => list.scrollHeight)
    await expect(async () => {
      await list.evaluate(list => list.scrollTo(0, list.scrollHeight))
      expect(await height()).toBeGreaterThan(30_000)
    }).toPass()
    await list.evaluate(list => list.scrollTo(0, 0))
    await expect(page.getByRole('button', {name: /10001/})).toBeInViewport()
    const place = await list.evaluate(async list => {
      for (let step = 0; step < 20; step++) {
        list.scrollTop += 600
        await new Promise(requestAnimationFrame)
      }
      return list.scrollTop
    })
    expect(place).toBeLessThan(13_000)
  })

  test('whoever comes back to the middle of a long list finds it where it was, and what is there comes first', async ({
    page,
    signIn,
  }) => {
    const asked: number[] = []
    page.on('request', request => {
      const {operationName, variables} = request.postDataJSON() ?? {}
      if (operationName === 'StudentList') asked.push(variables.input.offset)
    })
    await signIn('0911000001')
    const list = await openStudents(page)
    const scrollTo = (share: number) =>
      list.evaluate((list, share) => {
        list.scrollTop = list.scrollHeight * share
      }, share)
    await expect(async () => {
      await scrollTo(1)
      expect(Math.max(...asked)).toBeGreaterThan(200)
    }).toPass()
    await scrollTo(0.7)
    const look = () =>
      page.evaluate(() => {
        // One of the places may lie between two rows.
        const row = [500, 510].map(y => document.elementFromPoint(200, y)?.closest('button')).find(Boolean)
        return {number: row?.textContent.match(/\d{5}/)?.[0], y: row?.getBoundingClientRect().y}
      })
    // The list has come to rest.
    let seen = await look()
    await expect(async () => {
      const before = seen
      seen = await look()
      expect(seen).toEqual(before)
      expect(seen.number).toBeTruthy()
    }).toPass({intervals: [500]})
    const row = page.getByRole('button', {name: seen.number!})
    const before = asked.length
    await row.click()
    // Somebody who is back before the student was seen has missed nothing.
    await expect(page.getByRole('heading', {name: 'ملف الطالب'})).toBeVisible()
    await page.goBack()
    await expect.poll(() => asked.length).toBeGreaterThan(before)
    expect(asked[before]).toBeGreaterThan(100)
    // The beginning of the list comes after the rows in sight.
    await expect.poll(() => asked.slice(before)).toContain(0)
    await expect.poll(async () => (await row.boundingBox())?.y).toBeCloseTo(seen.y!, 0)
  })
})
