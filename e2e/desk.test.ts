import type {Locator, Page} from '@playwright/test'
import {button} from './button'
import {findBrowser} from './findBrowser'
import {letPass} from './letPass'
import {expect, test} from './test'

const owner = '0911000001'

// As in an office: a wide window, a mouse, and scroll bars that take room.
test.use({
  locale: 'en',
  hasTouch: false,
  viewport: {width: 1366, height: 650},
  launchOptions: {...findBrowser(), ignoreDefaultArgs: ['--hide-scrollbars']},
})
test.beforeEach(({signIn}) => signIn(owner))

const title = (page: Page, name: string | RegExp) => page.getByRole('heading', {level: 1, name})

/** Clicks twice at the same place, as quickly as most people do; the second click may meet another button. */
const doubleClick = (target: Locator) =>
  target.evaluate(async element => {
    const {x, y, width, height} = element.getBoundingClientRect()
    const [clientX, clientY] = [x + width / 2, y + height / 2]
    const click = () =>
      document
        .elementFromPoint(clientX, clientY)!
        .dispatchEvent(new MouseEvent('click', {clientX, clientY, bubbles: true, cancelable: true}))
    click()
    await new Promise(resolve => setTimeout(resolve, 160))
    click()
  })

test('a double click opens or leaves one page, and presses nothing on the next', async ({page}) => {
  await page.goto('/supervisor/students')
  await button(page, /^باسل العلي/).click()
  await button(page, 'Student details').click()
  await expect(title(page, 'Student details')).toBeVisible()
  await doubleClick(button(page, 'Back').last())
  await letPass(page, 500)
  await expect(title(page, 'Student Profile')).toBeVisible()
  await doubleClick(button(page, 'Enrollments'))
  await letPass(page, 500)
  await expect(title(page, 'Enrollments')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('a reload finds the pages again, and leaves nobody’s name in the browser', async ({page}) => {
  await page.goto('/supervisor/students')
  await button(page, /^باسل العلي/).click()
  await expect(title(page, 'Student Profile')).toBeVisible()
  await button(page, 'Edit').click()
  await expect(page.getByLabel('First name')).toHaveValue('باسل')
  expect(await page.evaluate(() => JSON.stringify(history.state))).not.toContain('باسل')
  await page.reload()
  await expect(title(page, 'Edit Student')).toBeVisible()
  await expect(page.getByLabel('First name')).toHaveValue('باسل')
  await button(page, 'Back').click()
  await expect(title(page, 'Student Profile')).toBeVisible()
  await expect(page.getByText('باسل العلي').first()).toBeVisible()
  await button(page, /^Student tuition plans/).click()
  // The plans of this student alone.
  await expect(button(page, 'Add a plan')).toBeVisible()
  await page.reload()
  await expect(button(page, 'Add a plan')).toBeVisible()
  await expect(page.getByText('باسل العلي').first()).toBeVisible()
  await page.goBack()
  await page.reload()
  await expect(page.getByText('باسل العلي').first()).toBeVisible()
  await page.goBack()
  await expect(button(page, /^باسل العلي/)).toBeVisible()
})

test('tiles fill their rows, and a list stands under its search field, beside a scroll bar', async ({
  page,
}) => {
  for (const width of [1366, 853, 683]) {
    await page.setViewportSize({width, height: 650})
    await page.goto('/supervisor/home')
    const figures = button(page, /^(Students|Staff|Classrooms|Pending Fees|Trips|Running trips count): \d/)
    await expect(figures).toHaveCount(6)
    const tops = await figures.evaluateAll(tiles => tiles.map(tile => tile.getBoundingClientRect().top))
    expect(tops.filter(top => top === tops[0]).length, `in a row at ${width}`).toBe(width > 1000 ? 6 : 3)

    await page.goto('/supervisor/students')
    const search = (await page.getByPlaceholder('Search students').boundingBox())!
    const row = (await button(page, /^باسل العلي/).boundingBox())!
    expect([row.x, row.width]).toEqual([search.x, search.width])
  }
})

test('beside a scroll bar a page stands under its title, and moves only up and down', async ({page}) => {
  await page.setViewportSize({width: 853, height: 500})
  for (const address of ['/profile', '/supervisor/reports/attendance', '/supervisor/tuition-plans']) {
    await page.goto(address)
    await expect(async () => {
      const shifts = await page.getByRole('main').evaluate(main =>
        [...main.querySelectorAll('div')]
          .filter(
            ({scrollHeight, clientHeight, clientWidth}) =>
              scrollHeight > clientHeight + 100 && clientWidth > 600,
          )
          .filter(one => getComputedStyle(one).overflowY === 'auto')
          .map(one => {
            const {x, width} = one.lastElementChild!.getBoundingClientRect()
            return [x + width / 2 - innerWidth / 2, one.scrollWidth - one.clientWidth]
          }),
      )
      expect(shifts, address).toEqual([[0, 0]])
    }).toPass()
  }
})

test('what is copied is what one reads, and can be searched for', async ({page, context}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.goto('/supervisor/staff-tab')
  await button(page, /^رنا النجار/).click()
  await page.getByText('0911000003').click({clickCount: 3})
  await page.keyboard.press('Control+C')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/^0911000003\s*$/)
  await page.goto('/supervisor/staff-tab')
  const search = page.getByPlaceholder('Search staff')
  // As it may have been copied from another program.
  await search.fill('\u20660911000003\u2069')
  await expect(search).toHaveValue('0911000003')
  await expect(button(page, /^رنا النجار/)).toBeVisible()
})

test('a mouse that is drawn over a row does not open it, and a hint stands at its own button', async ({
  page,
}) => {
  await page.goto('/supervisor/students')
  const row = button(page, /^باسل العلي/)
  const {x, y} = (await row.boundingBox())!
  await page.mouse.move(x + 80, y + 30)
  await page.mouse.down()
  await page.mouse.move(x + 160, y + 30, {steps: 4})
  await page.mouse.up()
  await letPass(page, 300)
  await expect(title(page, 'Students')).toBeVisible()
  await row.click()
  await button(page, 'Edit').hover()
  const middleOf = async (place: Locator) => {
    const {x, width} = (await place.boundingBox())!
    return x + width / 2
  }
  const pencil = await middleOf(button(page, 'Edit'))
  // The hint is measured before it takes its place.
  const hint = page.getByText('Edit', {exact: true})
  await expect.poll(async () => Math.abs((await middleOf(hint)) - pencil)).toBeLessThan(2)
})

test('a file that is dropped beside its place leaves the program as it is', async ({page}) => {
  await page.goto('/supervisor/students')
  await expect(title(page, 'Students')).toBeVisible()
  const isRefused = await page.evaluate(() => {
    const dataTransfer = new DataTransfer()
    dataTransfer.items.add(new File(['…'], 'photo.jpg'))
    const drop = (type: string) =>
      !document.body.dispatchEvent(new DragEvent(type, {dataTransfer, bubbles: true, cancelable: true}))
    return [drop('dragover'), drop('drop')]
  })
  expect(isRefused).toEqual([true, true])
})

test('a wide window shows all pills, and in a narrow one a mouse reaches those beyond the row’s end', async ({
  page,
}) => {
  await page.goto('/supervisor/notifications')
  const last = button(page, 'Account')
  await expect(last).toBeInViewport()
  await page.setViewportSize({width: 800, height: 800})
  await expect(last).not.toBeInViewport()
  // The window may still be taking its new width.
  await expect(async () => {
    const first = (await button(page, 'View All').boundingBox())!
    const bar = first.y + first.height + 6
    await page.mouse.move(first.x + 40, bar)
    await page.mouse.down()
    await page.mouse.move(first.x + 500, bar, {steps: 5})
    await page.mouse.up()
    await expect(last).toBeInViewport({timeout: 2000})
  }).toPass()
})
