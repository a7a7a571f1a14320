import type {Page, Route} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {TestClient} from '../school-server/testClient'
import {button} from './button'
import {connect} from './connect'
import {hold} from './hold'
import {expect, test} from './test'

const owner = '0911000001'

test.use({locale: 'en'})

async function openSectionForm(page: Page) {
  await page.goto('/supervisor/academic-config/sections')
  await page
    .getByRole('button', {name: /^أ الصف الأول/})
    .first()
    .click()
  await button(page, /^Edit/).click()
}

test('a number that cannot be read stays as it was typed, and no press saves anything else', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await openSectionForm(page)
  const capacity = page.getByLabel('Capacity')
  for (const typed of ['3.5', '1,5000', '12x', '-3']) {
    await capacity.fill('')
    await capacity.pressSequentially(typed)
    await capacity.press('Enter')
    await expect(page.getByRole('alert')).toContainText('whole number')
    await capacity.press('Enter')
    await button(page, 'Save').dblclick()
    await expect(capacity).toHaveValue(typed)
    await expect(capacity).toBeFocused()
  }
  await capacity.fill('1,2٠٠')
  await expect(page.getByRole('alert')).toBeHidden()
  await capacity.blur()
  await expect(capacity).toHaveValue('1200')
  await button(page, 'Save').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page.getByText('/ 1200')).toBeVisible()
})

test('renaming a section keeps the capacity that a colleague has set meanwhile', async ({page, signIn}) => {
  await signIn(owner)
  await openSectionForm(page)
  const update = page.waitForRequest(one => one.postDataJSON()?.operationName === 'SectionUpdate')
  await page.getByLabel('Section', {exact: true}).fill('Blue')
  await page.keyboard.press('Enter')
  const {input} = (await update).postDataJSON().variables
  expect(input).toEqual({id: expect.any(String), name: 'Blue'})
})

test('a form with unsaved input is left only when the user says so', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/settings-tab')
  const open = () => button(page, /^school settings$/i).click()
  const question = page.getByRole('dialog')
  await open()
  await page.getByLabel('Address').fill('Aleppo')

  await page.goBack()
  await expect(question).toContainText('Leave without saving?')
  await button(page, 'Cancel').click()
  await expect(page.getByLabel('Address')).toHaveValue('Aleppo')
  const asked = page.waitForEvent('dialog')
  const reloaded = page.reload()
  await (await asked).accept()
  await reloaded

  await page.getByLabel('Address').fill('Homs')
  await button(page, 'Back').click()
  await button(page, 'Leave without saving').click()
  await expect(question).toBeHidden()
  await expect(page.getByLabel('Address')).toBeHidden()
})

test('on an old phone, Back asks about the form that one is on, and never on another page', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/settings-tab')
  await button(page, /^school settings$/i).click()
  await expect(page).toHaveURL('/supervisor/school-settings')
  await page.getByLabel('Address').fill('Aleppo')
  const devtools = await page.context().newCDPSession(page)
  await school.control('tellStaff', {category: 'ACCOUNT'})
  const news = button(page, /^News from the office/)
  await expect(news).toBeVisible()
  await devtools.send('Emulation.setCPUThrottlingRate', {rate: 6})
  await news.evaluate(async (one: HTMLElement) => {
    const goBack = async () => {
      const done = new Promise(resolve => addEventListener('popstate', resolve, {once: true}))
      history.back()
      await done
    }
    one.click()
    while (location.pathname !== '/profile') await new Promise(resolve => setTimeout(resolve))
    await goBack()
    await goBack()
  })
  await devtools.send('Emulation.setCPUThrottlingRate', {rate: 1})
  await expect(page.getByRole('dialog')).toContainText('Leave without saving?')
  await expect(page).toHaveURL('/supervisor/school-settings')
  await button(page, 'Cancel').click()
  await expect(page.getByLabel('Address')).toHaveValue('Aleppo')
})

test('nothing that closes a sheet throws away what was typed without a question', async ({page, signIn}) => {
  await signIn(owner)
  await openSectionForm(page)
  const name = page.getByLabel('Section', {exact: true})
  await name.fill('Blue')
  await page.touchscreen.tap(200, 40)
  await button(page, 'Keep editing').click()
  await expect(name).toHaveValue('Blue')
  await button(page, 'Cancel').click()
  await button(page, 'Keep editing').click()
  await expect(name).toHaveValue('Blue')
  await page.goBack()
  await button(page, 'Leave without saving').click()
  await expect(name).toHaveCount(0)

  await openSectionForm(page)
  await expect(name).not.toHaveValue('Blue')
  await page.touchscreen.tap(200, 40)
  await expect(page.getByRole('dialog'), 'nothing was typed').toBeHidden()
})

test('Enter saves a page’s form, whose emptied fields are empty and whose phone is in plain digits', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/settings-tab')
  await button(page, /^school settings$/i).click()
  await page.getByLabel(/^school name$/i).fill(' ')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toContainText(/school name/i)
  await page.getByLabel(/^school name$/i).fill('Al-Nour')
  await page.getByLabel('Email').fill('')
  await page.getByLabel('Phone').fill('٠١١ ٢٢٣')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL('/supervisor/settings-tab')
  const client = await TestClient.signIn(school, owner)
  const {schoolSettings} = await client.ask('{schoolSettings {name email phone}}')
  expect(schoolSettings).toEqual({name: 'Al-Nour', email: '', phone: '011 223'})
})

test('a double tap chooses nothing from the list that takes the first one’s place', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/settings-tab')
  await button(page, /^school settings$/i).click()
  await button(page, /^from/i).first().click()
  await page.getByRole('dialog').getByText('09', {exact: true}).dblclick()
  await button(page, 'Confirm').click()
  await expect(button(page, /09:00/)).toBeVisible()
})

test('a double tap that an old phone hears at once opens one menu', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/academic-config/grades')
  await button(page, /^More options/)
    .first()
    .evaluate((one: HTMLElement) => {
      one.click()
      one.click()
    })
  await page.getByRole('menuitem', {name: 'Edit'}).click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await expect(page.locator('[role=menu]')).toHaveCount(0)
})

test('a double tap deletes one row, not also the one that moves up', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/timetable/periods')
  const deletes = button(page, /^Delete/)
  await expect(deletes).not.toHaveCount(0)
  const count = await deletes.count()
  await deletes.first().dblclick()
  await expect(deletes).toHaveCount(count - 1)
})

test('a double tap does not close a sheet that becomes smaller under the finger', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/settings-tab')
  await button(page, 'Timetable').click()
  const grades = page.getByRole('dialog').getByRole('button', {name: /^الصف/})
  await expect(grades).not.toHaveCount(0)
  await grades.first().dblclick()
  await expect(page.getByRole('heading', {name: 'الصف الأول'})).toBeVisible()
  await page.getByRole('dialog').getByRole('button', {name: /^أ/}).click()
  await expect(page.getByRole('heading', {name: 'Timetable'})).toBeVisible()
})

test('on a slow device too, a button answers from the moment at which it looks ready', async ({
  page,
  school,
  signIn,
}) => {
  test.slow()
  await signIn(owner)
  await page.goto('/supervisor/settings-tab')
  await button(page, /^school settings$/i).click()
  await page.getByLabel('Address').fill('Aleppo')
  await school.control('addFault', {on: 'SchoolSettingsUpdate', times: 1, refuse: 'CONFLICT'})
  await button(page, 'Save').evaluate((save: HTMLElement) => {
    const observer = new MutationObserver(() => {
      if (save.matches('[aria-busy=true]')) return
      observer.disconnect()
      save.click()
    })
    observer.observe(save, {attributeFilter: ['aria-busy']})
  })
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', {rate: 20})
  await button(page, 'Save').click()
  await expect(page.getByText('Saved')).toBeVisible({timeout: 60_000})
})

/** The session ends while the program runs, and its user comes back to the page. */
async function signInAgain(page: Page, school: SchoolServer, location: string) {
  await school.control('expireSessions', {phone: owner})
  // The program asks who is signed in when the network is back.
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await enterPassword(page)
  await comeBack(page, location)
}

async function enterPassword(page: Page) {
  await expect(page).toHaveURL('/login')
  await button(page, 'Sign in with password').click()
  await page.getByTestId('login-email').fill(owner)
  await page.getByTestId('login-password').fill(demoPassword)
  await page.getByTestId('login-password').press('Enter')
}

/** Within the program: the same page was open when the session ended. */
async function comeBack(page: Page, location: string) {
  await expect(page).toHaveURL('/supervisor/home')
  await page.evaluate(path => {
    history.pushState(null, '', path)
    dispatchEvent(new PopStateEvent('popstate'))
  }, location)
}

test('a form that is saved once its user is on another page leaves them there, and does not come back', async ({
  page,
  school,
  signIn,
}) => {
  const isSaved = page.getByRole('alert').filter({hasText: 'Bus saved'})
  await signIn(owner)
  await page.goto('/supervisor/buses')
  await page.getByRole('radio', {name: 'Buses'}).click()
  /** The save is on its way until the returned function is called. */
  const saveBus = async (name: string) => {
    await button(page, 'New bus').click()
    await page.getByLabel('Bus name').fill(name)
    const request = new Promise<Route>(resolve =>
      page.route('**/graphql', route =>
        route.request().postData()?.includes('BusCreate') ? resolve(route) : route.fallback(),
      ),
    )
    await button(page, 'Save').click()
    await expect(button(page, 'Save')).toHaveAttribute('aria-busy', 'true')
    return request
  }
  const hope = await saveBus('Hope')
  await page.goBack()
  await expect(page).toHaveURL('/supervisor/buses')
  await hope.continue()
  await expect(isSaved).toBeVisible()
  await expect(page).toHaveURL('/supervisor/buses')
  await expect(isSaved).toBeHidden()

  const peace = await saveBus('Peace')
  await school.control('tellStaff', {category: 'ACCOUNT'})
  await button(page, /^News from the office/).click()
  await expect(page).toHaveURL('/profile')
  await peace.continue()
  await expect(isSaved).toBeVisible()
  await expect(page).toHaveURL('/profile')
  await page.goBack()
  await expect(page).toHaveURL('/supervisor/bus-trips')
  await page.goBack()
  await expect(page).toHaveURL('/supervisor/buses')
})

test('a form that has been saved is not saved again while an old phone still shows it', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  let saved = 0
  page.on('request', request => {
    if (request.postData()?.includes('mutation BusCreate')) saved++
  })
  await page.goto('/supervisor/buses')
  await page.getByRole('radio', {name: 'Buses'}).click()
  await button(page, 'New bus').click()
  await page.getByLabel('Bus name').fill('Hope')
  await button(page, 'Save').evaluate((save: HTMLElement) => {
    const observer = new MutationObserver(() => {
      if (!save.matches('[aria-busy=true]')) save.click()
    })
    observer.observe(save, {attributeFilter: ['aria-busy']})
  })
  await button(page, 'Save').click()
  await expect(page).toHaveURL('/supervisor/bus-trips')
  expect(saved).toBe(1)
})

test('something new is saved while another is still on its way', async ({page, school, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/buses')
  await page.getByRole('radio', {name: 'Buses'}).click()
  const nameField = page.getByLabel('Bus name')
  const save = async (name: string) => {
    await button(page, 'New bus').click()
    await nameField.fill(name)
    await button(page, 'Save').dblclick()
  }
  await school.control('addFault', {on: 'BusCreate', times: 1, delayMs: 20_000})
  await save('Hope')
  await expect(button(page, 'Save')).toHaveAttribute('aria-busy', 'true')
  await page.goBack()
  await expect(nameField).toBeHidden()
  await save('Peace')
  await expect(page).toHaveURL('/supervisor/bus-trips')
})

test('what is changed in something that is still being saved is saved after it', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/settings-tab')
  const change = async (field: string, text: string) => {
    await button(page, /^school settings$/i).click()
    await page.getByLabel(field).fill(text)
    await button(page, 'Save').click()
    await expect(button(page, 'Save')).toHaveAttribute('aria-busy', 'true')
  }
  const held: Route[] = []
  await page.route('**/graphql', route => {
    const isFirst = held.length === 0 && route.request().postData()?.includes('SchoolSettingsUpdate')
    return isFirst ? void held.push(route) : route.fallback()
  })
  await change('Address', 'Aleppo')
  await page.goBack()
  await expect(page.getByLabel('Address')).toBeHidden()
  await change('Email', 'office@school.example')
  await held[0]!.continue()
  await expect(page).toHaveURL('/supervisor/settings-tab')
  const client = await TestClient.signIn(school, owner)
  const {schoolSettings} = await client.ask('{schoolSettings {address email}}')
  expect(schoolSettings).toEqual({address: 'Aleppo', email: 'office@school.example'})
})

test('a form is new each time; what was begun in it is offered until it is finished or deleted', async ({
  page,
  school,
  signIn,
}) => {
  const address = '/supervisor/students/create'
  const name = page.getByLabel('First name', {exact: true})
  const begun = page.getByText(/^Not finished yet · Today/)
  const isKept = (text: string) =>
    expect.poll(() => page.evaluate(() => JSON.stringify(sessionStorage))).toContain(text)
  page.on('dialog', question => question.accept())
  await signIn(owner)
  await page.goto(address)
  await name.fill('Nour')
  await signInAgain(page, school, address)
  await expect(begun).toBeVisible()
  await expect(name).toHaveValue('')
  await name.fill('Sami')
  await isKept('Sami')
  await button(page, 'Continue: Nour').dblclick()
  await expect(name).toHaveValue('Nour')
  await name.fill('Noura')
  await isKept('Noura')

  await page.reload()
  await expect(name).toHaveValue('')
  await expect(begun).toHaveCount(2)
  await button(page, 'Delete: Sami').click()
  await button(page.getByRole('dialog'), 'Delete').click()
  await button(page, 'Continue: Noura').click()
  await expect(name).toHaveValue('Noura')
  await button(page, 'Back').click()
  await button(page, 'Leave without saving').click()
  await expect(name).toBeHidden()
  await page.goto(address)
  await expect(name).toBeVisible()
  await expect(begun, 'one was deleted, the other given up').toHaveCount(0)
})

test('what was typed when the program had to be updated is offered afterwards', async ({
  page,
  school,
  signIn,
}) => {
  const check = await hold(page, 'AppVersionCheck')
  const address = '/supervisor/students/create'
  const name = page.getByLabel('First name', {exact: true})
  await signIn(owner)
  await school.control('setMinimumVersion', {version: '99.0'})
  await page.goto(address)
  await name.fill('Nour')
  check()
  const update = button(page, 'Update Now')
  await expect(update).toBeVisible()
  await expect(name).toBeHidden()

  await school.control('setMinimumVersion', {version: '1.0.0'})
  await update.click()
  await expect(page).toHaveURL('/supervisor/home')
  await page.goto(address)
  await button(page, 'Continue: Nour').click()
  await expect(name).toHaveValue('Nour')
  await name.fill('Noura')
  await page.evaluate(() => location.assign('#top'))
  await expect(page).toHaveURL(address)
  await expect(name).toHaveValue('Noura')
})

test('what was typed in one window is offered when its user has signed in in another', async ({
  page,
  school,
  signIn,
}) => {
  const address = '/supervisor/students/create'
  const name = page.getByLabel('First name', {exact: true})
  await signIn(owner)
  await page.goto(address)
  await name.fill('Nour')
  const other = await page.context().newPage()
  await connect(other, school)
  await other.goto('/supervisor/home')
  await school.control('expireSessions', {phone: owner})
  await other.reload()
  await expect(page).toHaveURL('/login')
  await enterPassword(other)
  await comeBack(page, address)
  await button(page, 'Continue: Nour').click()
  await expect(name).toHaveValue('Nour')
})

test('what lies under the waiting cover cannot be pressed by a screen reader', async ({page, signIn}) => {
  await signIn(owner)
  const answer = await hold(page, 'GradeCreate')
  await page.goto('/supervisor/academic-config/grades')
  await button(page, 'Add Grade').click()
  await page.getByRole('textbox', {name: 'Grade'}).fill('Preparatory')
  await button(page, 'Save').click()
  await expect(page.getByText('Please Wait', {exact: true})).toBeVisible()
  const menu = page.getByRole('button', {name: /^More options/}).first()
  await menu.evaluate((element: HTMLElement) => element.click())
  answer()
  await expect(page.getByText('Please Wait', {exact: true})).toBeHidden()
  await expect(page.getByRole('menu')).toHaveCount(0)
  await menu.click()
  await expect(page.getByRole('menu')).toBeVisible()
})

test('after a lost answer a person says whether the school has it', async ({page, school, signIn}) => {
  const form = page.getByRole('dialog', {name: 'Add Grade'})
  const question = page.getByRole('dialog', {name: 'Is it one of these?'})
  const name = form.getByRole('textbox', {name: 'Grade'})
  const open = async () => {
    await page.goto('/supervisor/academic-config/grades')
    // Older grades are not among the new ones.
    await expect(page.getByText('الصف الأول', {exact: true}).first()).toBeVisible()
    await button(page, 'Add Grade').click()
  }
  const colleague = await TestClient.signIn(school, owner)
  const addAsColleague = (name: string) =>
    colleague.ask('mutation ($input: GradeCreateInput!) {gradeCreate(input: $input) {id}}', {
      input: {name, order: 90},
    })

  await signIn(owner)
  await open()
  await name.fill('Robots')
  await addAsColleague('Robots')
  await school.control('addFault', {on: 'GradeCreate', times: 1, refuse: 'BAD_USER_INPUT'})
  await name.press('Enter')
  await expect(page.getByText('The request was refused')).toBeVisible()
  await expect(name, 'a refusal is one, whatever a colleague has added').toHaveValue('Robots')

  await name.fill('Chess')
  await school.control('addFault', {on: 'GradeCreate', times: 1, drop: 'reply'})
  await name.press('Enter')
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  await addAsColleague('Chess club')
  await button(form, 'Save').click()
  await expect(button(question, /^Chess club/)).toBeVisible()
  await button(question, /^Chess (?!club)/).click()
  await expect(form).toBeHidden()
  await expect(page.getByText('Chess', {exact: true})).toHaveCount(1)

  await open()
  await name.fill('Drama')
  await school.control('addFault', {on: 'GradeCreate', times: 1, drop: 'request'})
  await school.control('addFault', {on: 'GradeCreate', times: 1, status: 503})
  await name.press('Enter')
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  await name.press('Enter')
  await expect(form, 'nothing new stands there: it is sent without a question').toBeHidden()
  await expect(page.getByText('Drama', {exact: true})).toHaveCount(1)
})

test('what may have been saved under another name is asked about', async ({page, school, signIn}) => {
  const name = page.getByLabel('Bus name')
  await signIn(owner)
  await page.goto('/supervisor/buses')
  await page.getByRole('radio', {name: 'Buses'}).click()
  await button(page, 'New bus').click()
  await name.fill('Hope')
  await school.control('addFault', {on: 'BusCreate', times: 1, drop: 'reply'})
  await button(page, 'Save').click()
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  await name.fill('Peace')
  await button(page, 'Save').click()
  await button(page.getByRole('dialog', {name: 'Is it one of these?'}), /^Hope/).click()
  await expect(page).toHaveURL('/supervisor/bus-trips')
})
