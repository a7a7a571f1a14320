import type {Locator, Page} from '@playwright/test'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {button} from './button'
import {connect} from './connect'
import {letPass} from './letPass'
import {signIn} from './signIn'
import {expect, test} from './test'

test.use({locale: 'en'})
const title = (page: Page, name: string) => page.getByRole('heading', {level: 1, name})
const menuButton = (page: Page) => page.getByRole('button', {name: 'Menu', exact: true})

test('the focus and the browser’s title go with the page, there and back', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/home')
  await menuButton(page).click()
  await page.getByRole('button', {name: 'Profile', exact: true}).click()
  await expect(title(page, 'Profile')).toBeFocused()
  await expect(page).toHaveTitle('Profile · Sudrin')
  await page.goBack()
  await expect(menuButton(page)).toBeFocused()
  await expect(page).toHaveTitle('Home · Sudrin')
})

test('the browser’s history names no child and repeats no parent’s words', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/students')
  await button(page, /باسل العلي/).click()
  await button(page, /^Attendance/).click()
  await expect(title(page, 'Attendance — باسل العلي')).toBeVisible()
  await expect(page).toHaveTitle('Attendance · Sudrin')
  await page.goto('/supervisor/messages')
  await button(page, /علامة الرياضيات/).click()
  await expect(title(page, 'علامة الرياضيات')).toBeVisible()
  await expect(page).toHaveTitle('Ticket · Sudrin')
})

test('on a window’s first page, the browser’s back closes the menu, and then leaves', async ({
  page,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/home')
  await menuButton(page).click()
  const entry = page.getByRole('button', {name: 'Logout'})
  await expect(entry).toBeVisible()
  await page.goBack()
  await expect(entry).toBeHidden()
  await expect(page).toHaveURL('/supervisor/home')
  await page.goBack()
  await expect(page).toHaveURL('/metadata.json')
})

test('a fault in one page is reported and leaves the rest of the program alone', async ({
  context,
  school,
}) => {
  const page = await context.newPage()
  const errors = await connect(page, school)
  await signIn(page, school, '0911000001')
  await page.route('**/BannersScreen-*.js', async route => {
    const code = await (await route.fetch()).text()
    const fault = 'if(!globalThis.isMended)throw new TypeError("faulty page");'
    await route.fulfill({body: code.replace('BannersScreen=function(){', start => start + fault)})
  })
  await page.goto('/supervisor/banners')
  await expect(page.getByRole('alert')).toContainText('This page could not be shown')
  await page.getByRole('button', {name: 'Back to the home page'}).click()
  await expect(page).toHaveTitle('Home · Sudrin')

  await page.goto('/supervisor/banners')
  await expect(page.getByRole('alert')).toBeVisible()
  await page.evaluate(() => Object.assign(globalThis, {isMended: true}))
  await page.getByRole('button', {name: 'Retry'}).click()
  await expect(page).toHaveTitle(/Banners/)
  expect(errors).toEqual(Array(2).fill(expect.stringContaining('faulty page')))
})

test('what was begun is offered after its page has failed, and a sheet that fails leaves its page alone', async ({
  context,
  school,
}) => {
  const page = await context.newPage()
  await connect(page, school)
  await signIn(page, school, '0911000001')
  await page.route('**/*.js', async route => {
    const code = await (await route.fetch()).text()
    const fault = 'if(globalThis.isFaulty)throw new TypeError("faulty field");'
    const body = code.replace(/(PersonalSection|NumberField)=function\(\w*\)\{/, start => start + fault)
    await route.fulfill({body, contentType: 'text/javascript'})
  })
  const failAt = async (part: Locator, message: string) => {
    await part.focus()
    await page.evaluate(() => Object.assign(globalThis, {isFaulty: true}))
    await page.keyboard.press('Space')
    await expect(page.getByText(message)).toBeVisible()
    await page.evaluate(() => Object.assign(globalThis, {isFaulty: false}))
  }
  const firstName = page.getByLabel('First name', {exact: true})
  await page.goto('/supervisor/students/create')
  await firstName.fill('Nour')
  const goOn = page.getByRole('button', {name: 'Continue: Nour'})
  for (const part of [page.getByLabel('Last name'), goOn]) {
    await failAt(part, 'This page could not be shown')
    await page.getByRole('button', {name: 'Retry'}).click()
    await expect(firstName).toHaveValue('')
  }
  await goOn.click()
  await expect(firstName).toHaveValue('Nour')
  await page.getByRole('button', {name: 'Back', exact: true}).click()
  await page.getByRole('button', {name: 'Leave without saving'}).click()
  await expect(page).toHaveURL('/supervisor/home')

  await page.goto('/supervisor/academic-config/sections')
  const openForm = async () => {
    await page
      .getByRole('button', {name: /^أ الصف الأول/})
      .first()
      .click()
    await page.getByRole('button', {name: /^Edit/}).click()
  }
  const name = page.getByLabel('Section', {exact: true})
  await openForm()
  await name.fill('Blue')
  await failAt(page.getByLabel('Capacity'), 'Something went wrong')
  await expect(page.getByRole('dialog')).toBeHidden()
  await openForm()
  await expect(name).not.toHaveValue('Blue')
})

test('after a new release an open window starts the new program at the page it cannot fetch', async ({
  context,
  school,
}) => {
  const page = await context.newPage()
  await connect(page, school)
  await signIn(page, school, '0911000001')
  await page.goto('/supervisor/settings-tab')
  const open = page.getByRole('button', {name: 'School settings'})
  await open.waitFor()

  const missing = '**/SchoolSettingsPage-*.js'
  await page.route(missing, route => route.fulfill({status: 404}))
  let starts = 0
  page.on('load', () => starts++)
  await open.click()
  await expect(page.getByRole('alert'), 'the program is still the same').toBeVisible()
  expect(starts).toBe(0)

  await page.route('/', async route => {
    const start = await (await route.fetch()).text()
    await page.unroute(missing)
    await route.fulfill({body: start.replace(/main-\w+/, 'main-new')})
  })
  await page.getByRole('button', {name: 'Retry'}).click()
  await expect(title(page, 'School settings')).toBeVisible()
  await expect.poll(() => starts).toBe(1)
})

test('a page that is opened twice at once waits for all of its parts', async ({page}) => {
  let parts = 0
  await page.route('**/shared-*.js', async route => {
    await new Promise(resolve => setTimeout(resolve, (parts++ % 4) * 200))
    await route.continue()
  })
  await page.goto('/login-password')
  await page.getByTestId('login-email').fill('0911000003')
  await page.getByTestId('login-password').fill(demoPassword)
  await page.getByTestId('login-password').press('Enter')
  await expect(page.getByRole('heading', {name: 'Today Schedule'})).toBeVisible()
  expect(parts).toBeGreaterThan(4)
})

test('whoever goes back and straight on to another page stays there', async ({page, signIn}) => {
  // A busy browser takes its time to go back.
  await page.addInitScript(() => {
    const go = history.go.bind(history)
    history.go = steps => void setTimeout(() => go(steps), 500)
  })
  await signIn('0911000001')
  await page.goto('/supervisor/settings-tab')
  await page.getByRole('button', {name: 'All announcements'}).click()
  await page.getByRole('button', {name: 'Back', exact: true}).click()
  await page.getByRole('button', {name: 'Banners'}).click()
  await expect(title(page, 'Banners')).toBeVisible()
  await letPass(page, 700)
  await expect(page).toHaveURL('/supervisor/banners')
  await page.goBack()
  await expect(page).toHaveURL('/supervisor/settings-tab')
})

test('a double tap on a panel over a map opens one page on an old phone', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/fleet-live')
  await button(page, /^حافلة 3/).evaluate(async (card: HTMLElement) => {
    const {x, y} = card.getBoundingClientRect()
    card.click()
    // The second tap has been waiting: it comes before anything else is drawn.
    await Promise.resolve()
    document.elementFromPoint(x + 30, y + 30)!.dispatchEvent(new MouseEvent('click', {bubbles: true}))
  })
  await expect(page).toHaveURL('/supervisor/transport-trip')
  await page.goBack()
  await expect(page).toHaveURL('/supervisor/fleet-live')
})

test('a page that is drawn piece by piece on an old phone asks each question once', async ({
  page,
  signIn,
}) => {
  await signIn('0911000003')
  await page.goto('/teacher/home')
  const create = page.getByRole('button', {name: 'Create Notification'})
  await expect(create).toBeVisible()
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', {rate: 4})
  await create.click()
  const general = page.getByRole('dialog').getByRole('button', {name: 'General'})
  await expect(general).toBeVisible()
  const asked: string[] = []
  page.on('request', request => asked.push(request.postDataJSON()?.operationName))
  await general.click()
  await expect(page.getByRole('textbox', {name: 'Title', exact: true})).toBeVisible()
  expect(asked.filter(name => name === 'ParentHomeModuleList')).toHaveLength(1)
})

test('a list that one comes back to shows what was changed on the page that it led to, and asks once', async ({
  page,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/academic-config/years')
  const termsOfNextYear = page.getByRole('button', {name: /Academic Terms/}).first()
  await expect(termsOfNextYear).toContainText('2')
  await page.getByRole('button', {name: 'All Terms'}).click()
  const removals = page.getByRole('button', {name: 'Delete Term'})
  await removals.last().click()
  await page.getByRole('button', {name: 'Confirm'}).click()
  await expect(removals).toHaveCount(5)

  const asked: string[] = []
  page.on('request', request => asked.push(request.postDataJSON()?.operationName))
  await page.goBack()
  await expect(termsOfNextYear).toContainText('1')
  // For people who work in several schools, the program also asks for which of them the server acts.
  const ofPage = asked.filter(name => name && name !== 'UserMine')
  expect(ofPage.sort()).toEqual(['AcademicYearList', 'TermList'])
})

test('a page that could not be opened without a network comes by itself once there is one', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/settings-tab')
  const rosters = button(page, 'Rosters')
  await expect(rosters).toBeVisible()
  await context.setOffline(true)
  await rosters.click()
  await expect(button(page, 'Retry')).toBeVisible()
  await context.setOffline(false)
  await expect(page.getByText('موافقات رحلة المتحف')).toBeVisible()
})
