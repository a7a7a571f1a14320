import {enlargeText} from './enlargeText'
import {expect, test} from './test'

test.use({viewport: {width: 360, height: 640}})

/** Runs in the page: finds texts that are cut off. */
function findCutTexts(): readonly string[] {
  const texts = [...document.querySelectorAll<HTMLElement>('main [dir="auto"]')]
  const isCut = (text: HTMLElement) =>
    getComputedStyle(text).overflow !== 'visible' &&
    (text.scrollHeight > text.clientHeight + 12 || text.scrollWidth > text.clientWidth + 1)
  return texts.filter(isCut).map(text => text.textContent)
}

test('names, sums and dates are whole on a small phone with large text', async ({page, signIn}) => {
  await enlargeText(page, 2)
  await signIn('0911000001')
  for (const [path, shown] of [
    ['/supervisor/students-tab', 'روان المصري'],
    ['/supervisor/staff-tab', 'دانا القاسم'],
    ['/supervisor/rosters', 'موافقات رحلة المتحف'],
    ['/supervisor/announcements', /^موعد الإرسال/],
    ['/supervisor/academic-config/years', /\d{4}-\d\d-\d\d/],
  ] as const) {
    await page.goto(path)
    await expect(page.getByText(shown).first()).toBeVisible()
    await expect.poll(() => page.evaluate(findCutTexts), path).toEqual([])
  }
})
