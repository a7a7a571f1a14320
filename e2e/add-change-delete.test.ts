import type {Page} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {expect, test} from './test'

test.use({locale: 'en'})

const button = (page: Page, name: string | RegExp) => page.getByRole('button', {name, exact: true})

/** Fills in the field `label` of the open form, and saves it. */
async function save(page: Page, label: string, value: string) {
  const saving = button(page, 'Save')
  await page.getByRole('textbox', {name: label, exact: true}).fill(value)
  await saving.click()
  await expect(saving).toBeHidden()
}

/** Some rows have a menu with their actions, others a button for each. */
async function choose(page: Page, row: string, item: string) {
  const menu = button(page, `More options: ${row}`)
  const itself = button(page, `${item}: ${row}`)
  await menu.or(itself).click()
  if (await menu.isVisible()) await page.getByRole('menuitem', {name: item, exact: true}).click()
}

const sure = (page: Page) => page.getByRole('dialog').getByRole('button', {name: /^(Delete|Confirm)$/})

async function openEmergencyContacts(page: Page) {
  await page.goto('/supervisor/students')
  await button(page, /^باسل العلي/)
    .first()
    .click()
  await button(page, /^Emergency Contacts/).click()
}

/** A new subject is of the grade that is shown. */
async function openSubjects(page: Page) {
  await page.goto('/supervisor/subjects')
  await expect(button(page, 'Books: الرياضيات')).toBeVisible()
}

async function openBooks(page: Page) {
  await page.goto('/supervisor/subjects')
  await button(page, 'Books: الرياضيات').click()
}

async function openBuses(page: Page) {
  await page.goto('/supervisor/buses')
  await page.getByRole('radio', {name: 'Buses'}).click()
}

const open = (path: string) => (page: Page) => page.goto(path)

async function fillInContact(page: Page) {
  await page.getByRole('textbox', {name: 'Phone', exact: true}).fill('0933123456')
  await button(page, /^Relationship/).click()
  await page.getByRole('menuitem', {name: 'Guardian'}).click()
}

for (const {what, goTo, add, label, fillIn} of [
  {what: 'a subject', goTo: openSubjects, add: 'New Subject', label: 'Subject'},
  {what: 'a book', goTo: openBooks, add: 'Add Book', label: 'Name'},
  {what: 'a role', goTo: open('/supervisor/roles'), add: 'Create Role', label: 'Role Name'},
  {
    what: 'a type of expense',
    goTo: open('/supervisor/expense-types'),
    add: 'Add a type',
    label: 'Type name',
  },
  {
    what: 'an announcement type of the school’s own',
    goTo: open('/supervisor/custom-post-types'),
    add: 'Add a type',
    label: 'Name in Arabic',
  },
  {what: 'a bus', goTo: openBuses, add: 'New bus', label: 'Bus name'},
  {
    what: 'an emergency contact',
    goTo: openEmergencyContacts,
    add: 'Add emergency contact',
    label: 'Name',
    fillIn: fillInContact,
  },
] as const satisfies readonly {goTo: (page: Page) => Promise<unknown>; [_: string]: unknown}[]) {
  test(`${what} is added, called otherwise, and deleted`, async ({page, signIn}) => {
    const [adding, zed, zoe] = [
      button(page, add).first(),
      page.getByText('Zed', {exact: true}),
      page.getByText('Zoe', {exact: true}),
    ]
    await signIn('0911000001')
    await goTo(page)
    await adding.click()
    await fillIn?.(page)
    await save(page, label, 'Zed')
    await goTo(page)

    await choose(page, 'Zed', 'Edit')
    await save(page, label, 'Zoe')
    await goTo(page)
    await expect(zoe).toBeVisible()
    await expect(zed).toBeHidden()

    await choose(page, 'Zoe', 'Delete')
    await sure(page).click()
    await expect(zoe).toHaveCount(0)
    await goTo(page)
    await expect(adding).toBeVisible()
    await expect(page.getByRole('progressbar')).toHaveCount(0)
    await expect(zoe).toBeHidden()
  })
}

test('an assessment is called otherwise, and deleted with its marks', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/subjects')
  await button(page, 'Assessments: الرياضيات').click()
  await choose(page, 'المذاكرة الأولى', 'Edit')
  await save(page, 'Assessment Name', 'Zoe')
  await choose(page, 'Zoe', 'Delete')
  await sure(page).click()
  await expect(button(page, 'More options: Zoe')).toBeHidden()
})

test('a colleague signs in with the password that they were given, until they are deleted', async ({
  page,
  school,
  signIn,
}) => {
  const openColleague = async () => {
    await page.goto('/supervisor/staff-tab')
    await page.getByRole('searchbox').fill('فاطمة الشيخ')
    await button(page, /^فاطمة الشيخ/).click()
  }
  await signIn('0911000001')
  await openColleague()
  await button(page, 'Edit User').click()
  await button(page, /^Add email/).click()
  await button(page, 'Set a new password').click()
  await page.getByRole('textbox', {name: 'New Password'}).fill('school-demo')
  await page.getByRole('dialog').getByRole('button', {name: 'Save'}).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await TestClient.signIn(school, '0930000973')

  await openColleague()
  await button(page, 'Delete').click()
  await sure(page).click()
  await expect(page.getByRole('heading', {name: 'Staff'})).toBeVisible()
  await expect(TestClient.signIn(school, '0930000973')).rejects.toThrow()
})
