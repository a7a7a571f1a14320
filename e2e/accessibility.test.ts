import type {Page} from '@playwright/test'
import axe from 'axe-core'
import type {Location} from '#/shell/router/Pages'
import {routeTable} from '#/shell/routeTable'
import {button} from './button'
import {countRequests, findBarriers} from './findBarriers'
import {heardOn, listenToPage} from './listenToPage'
import {tabTo} from './tabTo'
import {expect, test} from './test'
import {openedFrom, openedWith} from './waysToPages'

// This page only stands there while the program goes from one school to another.
const leftOut = '/switch-school'
const built = [...routeTable.values()].filter(({path}) => path !== leftOut)
/** Pages that need an argument, and the page whose button opens each of them. */
const openers = Object.fromEntries(
  built.flatMap(({path, read, without}) =>
    without && read?.(undefined, new URLSearchParams()) === undefined
      ? [[path, openedFrom[path as Location] ?? without]]
      : [],
  ),
)

/** The pages that an address can open, each with those that are reached from it. */
const families = new Map<string, string[]>()
for (const {path} of built) {
  let first = path
  while (routeTable.has(openers[first]!) && !(first in openedWith)) first = openers[first]!
  families.set(first, [...(families.get(first) ?? []), path])
}

/** About so many pages share a test. */
const pagesAtOnce = 6

/**
 * The pages of one kind of user, those that are opened from one another together. Others that belong together stand
 * apart: several maps in one test would take as long as five other tests.
 */
function inParts(isTheirs: (path: string) => boolean) {
  const theirs = [...families].flatMap(([first, paths]) => (isTheirs(first) ? [paths] : []))
  theirs.sort((one, other) => other.length - one.length)
  const parts: string[][] = Array.from({length: Math.ceil(theirs.flat().length / pagesAtOnce)}, () => [])
  for (const paths of theirs) {
    const shortest = Math.min(...parts.map(({length}) => length))
    parts.find(({length}) => length === shortest)!.push(...paths)
  }
  return parts
}

const isTeachers = (path: string) => path.startsWith('/teacher/')
/** Drivers have this page. Others have a tab for it only in a school that uses nothing but the buses. */
const isDrivers = (path: string) => path === '/supervisor/bus-tab'
const tours: readonly {phone?: string; paths: readonly string[]}[] = [
  {paths: ['/login', '/login-password']},
  ...inParts(isDrivers).map(paths => ({phone: '0911000004', paths})),
  ...inParts(path => !isTeachers(path) && !isDrivers(path)).map(paths => ({phone: '0911000001', paths})),
  ...inParts(isTeachers).map(paths => ({phone: '0911000003', paths})),
]

async function expectNoBarriers(page: Page, paths: readonly string[]) {
  await expect(page.getByRole('heading').first()).toBeVisible()
  await page.evaluate(axe.source)
  expect(await page.evaluate(findBarriers, {paths, openers, openedWith})).toEqual([])
}

// Each language and each theme once: what one of them gets wrong does not depend on the other.
for (const look of [
  {locale: 'ar', colorScheme: 'light'},
  {locale: 'en', colorScheme: 'dark'},
] as const) {
  test.describe(`${look.locale}, ${look.colorScheme}`, () => {
    test.use(look)
    test.beforeEach(({page}) => page.addInitScript(countRequests))

    test('nothing stands in the way where an update is asked for', async ({page, school}) => {
      await school.control('setMinimumVersion', {version: '99.0'})
      await page.goto('/login')
      await expect(page).toHaveURL('/force-update')
      // Its button loads the page again: this one is still looked at.
      await page.route('/force-update', route => route.fulfill({status: 204}))
      await expectNoBarriers(page, ['/force-update'])
    })

    for (const {phone, paths} of tours) {
      test(`nothing stands in the way on ${paths.join(', ')}`, async ({page, signIn}) => {
        // Each of these pages asks the school for something.
        test.slow()
        if (phone) await signIn(phone)
        await page.goto('/')
        await expectNoBarriers(page, paths)
      })
    }
  })
}

test('somebody who hears the page adds a grade, moves it up and deletes it', async ({page, signIn}) => {
  await listenToPage(page)
  await signIn('0911000001')
  await page.goto('/supervisor/academic-config/grades')
  const isFocused = (role: 'button' | 'menuitem' | 'textbox', name: string | RegExp) =>
    expect(page.getByRole(role, {name, exact: true})).toBeFocused()
  const goTo = (name: string | RegExp) => tabTo(button(page, name))
  await goTo('إضافة صف')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('dialog', {name: 'إضافة صف'})).toBeVisible()
  await isFocused('textbox', 'الصف')
  await page.keyboard.type('التمهيدي')
  await goTo('حفظ')
  await page.keyboard.press('Enter')
  await isFocused('button', 'إضافة صف')

  await goTo('تغيير الترتيب، الموضع 13 من 13: التمهيدي')
  await page.keyboard.press('Enter')
  await isFocused('menuitem', 'نقل إلى أعلى')
  await page.keyboard.press('Enter')
  await isFocused('button', 'تغيير الترتيب، الموضع 12 من 13: التمهيدي')

  await goTo('خيارات أخرى: التمهيدي')
  await page.keyboard.press('Enter')
  await isFocused('menuitem', 'تعديل')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  const question = page.getByRole('dialog', {name: 'حذف الصف'})
  await expect(question).toContainText('التمهيدي')
  await goTo('حذف')
  await page.keyboard.press('Enter')
  await expect.poll(() => heardOn(page)).toContain('تم')
  await isFocused('button', 'تغيير الترتيب، الموضع 12 من 12: الثالث الثانوي')
})
