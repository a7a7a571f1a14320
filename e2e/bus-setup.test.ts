import type {Page} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {expect, test} from './test'

test.use({locale: 'en'})

/** One of the students who can be added to a trip. */
const withoutTrip = (page: Page) =>
  page
    .getByRole('dialog')
    .getByRole('button', {name: /Without a trip/})
    .nth(1)

test('a bus that the office sets up is there for its driver, with its trips and students', async ({
  page,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/bus-edit')
  await page.getByRole('textbox', {name: 'Bus name'}).fill('Hope')
  const capacity = page.getByRole('textbox', {name: 'Capacity'})
  // A plate's number belongs in the field above.
  await capacity.fill('99999999999')
  await page.getByRole('button', {name: 'Save'}).click()
  await expect(page.getByText('No more than 1000000000')).toBeVisible()
  await capacity.fill('٤٠')
  await page.getByRole('button', {name: 'Save'}).dblclick()

  await page.getByRole('button', {name: 'Add trip template'}).click()
  const dialog = page.getByRole('dialog').last()
  await dialog.getByRole('textbox', {name: 'Trip name'}).fill('Mezzeh')
  await dialog.getByRole('radio', {name: 'Go & return'}).click()
  await dialog.getByRole('button', {name: 'Save'}).click()
  await page.getByRole('button', {name: /^Manage students & crew · .*0\/40/}).click()

  await page.getByRole('button', {name: 'Add driver'}).click()
  await dialog.getByRole('button', {name: /أبو خالد الحمصي/}).click()
  await expect(page.getByRole('heading', {name: 'Trip crew (1)'})).toBeVisible()
  await page.getByRole('button', {name: 'Add students'}).click()
  // The second tap of a double tap adds no other student.
  await dialog
    .getByRole('button', {name: /Without a trip/})
    .nth(1)
    .dblclick()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('heading', {name: 'Students (1)'})).toBeVisible()

  // The program asks about a student who rides elsewhere, and takes him off the other bus.
  await page.getByRole('button', {name: 'Add students'}).click()
  await dialog.getByRole('button', {name: 'Without a trip', exact: true}).click()
  await dialog.getByRole('searchbox').fill('سليم البيطار')
  await dialog
    .getByRole('button', {name: /سليم البيطار/})
    .first()
    .click()
  await expect(dialog).toContainText('The student will be moved from: ')
  await dialog.getByRole('button', {name: 'Move'}).click()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('heading', {name: 'Students (2)'})).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('button', {name: /^Manage students & crew · .*2\/40/})).toBeVisible()

  await signIn('0911000004')
  await page.goto('/')
  await expect(page.getByRole('button', {name: /^Start pickup: Mezzeh/})).toBeVisible()
  await page.getByRole('button', {name: /^Start return: Mezzeh/}).click()
  await expect(page.getByRole('heading', {name: 'Hope'})).toBeVisible()
  await expect(page.getByText('سليم البيطار')).toBeVisible()
})

test('whoever would lose the ride home with the way to school is asked about first', async ({
  page,
  signIn,
  school,
}) => {
  const office = await TestClient.signIn(school, '0911000001')
  await office.ask(
    'mutation ($input: BusTripTemplateCreateInput!) {busTripTemplateCreate(input: $input) {id}}',
    {input: {bus_id: 'bus-1', name: 'Early', direction: 'GO_TO_SCHOOL'}},
  )
  const {busGet} = await office.ask('{busGet(id: "bus-2") {students {student {first_name last_name}}}}')
  const {first_name, last_name} = busGet.students[0].student
  await signIn('0911000001')
  await page.goto('/supervisor/buses')
  await page.getByRole('button', {name: 'More options: Early'}).click()
  await page.getByRole('menuitem', {name: 'Manage students & crew'}).click()
  await page.getByRole('button', {name: 'Add students'}).click()
  const dialog = page.getByRole('dialog').last()
  await dialog.getByRole('button', {name: 'Without a trip', exact: true}).click()
  await dialog.getByRole('searchbox').fill(`${first_name} ${last_name}`)
  await dialog
    .getByRole('button', {name: new RegExp(`${first_name} ${last_name}`)})
    .first()
    .click()
  await expect(dialog).toContainText(/moved from: .*Morning pickup\s*.*loses this ride.*: .*Return trip/)
})

test('whoever puts a student on a bus that has left hears of it', async ({page, signIn, school}) => {
  const office = await TestClient.signIn(school, '0911000001')
  await office.ask('mutation {busTripStart(input: {template_id: "bustriptemplate-2"}) {id}}')
  await signIn('0911000001')
  await page.goto('/supervisor/bus-people-picker')
  await page.getByRole('button', {name: /حافلة 1/}).click()
  await page.getByRole('button', {name: 'Add students'}).click()
  await withoutTrip(page).click()
  await expect(page.getByText('The bus is already under way.')).toBeVisible()

  // The program asks about a student who rides elsewhere, and says so before.
  const dialog = page.getByRole('dialog').last()
  await dialog.getByRole('button', {name: 'Without a trip', exact: true}).click()
  const {busGet} = await office.ask('{busGet(id: "bus-2") {students {student {first_name last_name}}}}')
  const {first_name, last_name} = busGet.students[0].student
  await dialog.getByRole('searchbox').fill(`${first_name} ${last_name}`)
  await dialog
    .getByRole('button', {name: new RegExp(`${first_name} ${last_name}`)})
    .first()
    .click()
  await expect(dialog).toContainText(/moved from: .*The bus is already under way\./s)

  await page.goto('/supervisor/students/create')
  await page.getByRole('textbox', {name: 'First name'}).fill('Lama')
  await page.getByRole('textbox', {name: 'Last name'}).fill('Zain')
  await page.getByRole('switch', {name: 'Rides the school bus'}).click()
  await page.getByRole('button', {name: 'Choose bus'}).click()
  await page
    .getByRole('dialog')
    .getByRole('button', {name: /حافلة 1/})
    .click()
  await page.getByRole('button', {name: 'Choose a trip'}).click()
  await expect(page.getByRole('button', {name: 'كفرسوسة'})).toBeVisible()
  await page.getByRole('button', {name: 'Save'}).click()
  await expect(page.getByText(/Call the driver if .*Lama Zain/)).toBeVisible()
})

test('whoever looks at the buses under way finds the trips as they were left', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/buses')
  await page.getByRole('searchbox').fill('no such trip')
  await expect(page.getByText('No trip with this name')).toBeVisible()
  await page.getByRole('radio', {name: 'Running'}).click()
  await expect(page.getByRole('button', {name: 'Show all on map'})).toBeVisible()
  await page.getByRole('radio', {name: 'Trips'}).click()
  await expect(page.getByRole('searchbox')).toHaveValue('no such trip')
})

test('a trip that has ended can be read, on the map and line by line', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/transport-trip/history')
  await page
    .getByRole('button', {name: /^Morning pickup .* min/})
    .first()
    .click()
  const boarding = page.getByRole('button', {name: / Boarded /}).first()
  await boarding.click()
  await expect(boarding).toHaveAttribute('aria-pressed', 'true')
  await expect(page.getByText('No recorded path for this trip')).toBeHidden()
})

test('whoever is not enrolled for the bus any more is enrolled on the way to a trip', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/bus-people-picker')
  await page.getByRole('button', {name: /حافلة 4/}).click()
  await expect(page.getByRole('heading', {name: 'Students (21)'})).toBeVisible()
  await page.getByRole('button', {name: 'Add students'}).click()
  const student = withoutTrip(page)
  await expect(student).toBeVisible()

  const colleague = await TestClient.signIn(school, '0911000002')
  const {studentEnrollmentList} = await colleague.ask(
    `{studentEnrollmentList(input: {filter: {mode: BUS}, limit: 500}) {
      items {id student {student_profile {student_number}}}
    }}`,
  )
  const label = await student.innerText()
  const {id} = studentEnrollmentList.items.find(
    ({student: {student_profile}}: {student: {student_profile: {student_number: string}}}) =>
      label.includes(student_profile.student_number),
  )
  await colleague.ask('mutation ($id: ID!) {studentEnrollmentRemove(id: $id) {id}}', {id})

  await student.click()
  await page.getByRole('button', {name: 'Enroll for transport'}).click()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('heading', {name: 'Students (22)'})).toBeVisible()
})

test('who is adding students to a trip that a colleague deletes is not led to another one', async ({
  page,
  school,
  signIn,
}) => {
  const colleague = await TestClient.signIn(school, '0911000002')
  const {busCreate} = await colleague.ask('mutation {busCreate(input: {name: "Hope"}) {id}}')
  const add = async (name: string): Promise<string> => {
    const {busTripTemplateCreate} = await colleague.ask(
      'mutation ($input: BusTripTemplateCreateInput!) {busTripTemplateCreate(input: $input) {id}}',
      {input: {bus_id: busCreate.id, name, direction: 'GO_TO_SCHOOL'}},
    )
    return busTripTemplateCreate.id
  }
  const id = await add('Mezzeh')
  await add('Kafr Sousa')
  await signIn('0911000001')
  await page.goto('/supervisor/bus-people-picker')
  await page.getByRole('button', {name: /^Mezzeh/}).click()
  await page.getByRole('button', {name: 'Add students'}).click()
  const student = withoutTrip(page)
  await expect(student).toBeVisible()
  await colleague.ask('mutation ($id: ID!) {busTripTemplateDelete(id: $id) {id}}', {id})
  await student.click()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('heading', {name: 'Choose a trip'})).toBeVisible()
})

test('what was set up though its answer was lost is there once, beside what a colleague has added', async ({
  page,
  school,
  signIn,
}) => {
  const lose = (on: string) => school.control('addFault', {on, times: 1, drop: 'reply'})
  const form = page.getByRole('dialog').last()
  const mayBeThere = page.getByText(/may have been saved/)
  const button = (name: string | RegExp) => page.getByRole('button', {name})
  await signIn('0911000001')
  await page.goto('/supervisor/bus-edit')
  await page.getByRole('textbox', {name: 'Bus name'}).fill('Hope')
  await lose('BusCreate')
  await button('Save').click()
  await expect(mayBeThere).toBeVisible()
  const colleague = await TestClient.signIn(school, '0911000002')
  await colleague.ask('mutation {busCreate(input: {name: "Hope", plate_number: "7777"}) {id}}')
  await button('Save').click()
  await expect(button(/^Hope.*7777/)).toBeVisible()
  await button(/^Hope (?!.*7777)/).click()

  // The way there, and the way back.
  await button('Add trip template').click()
  await form.getByRole('textbox', {name: 'Trip name'}).fill('Mezzeh')
  await form.getByRole('radio', {name: 'Go & return'}).click()
  await lose('BusTripTemplateCreate')
  await lose('BusTripTemplatePairCreate')
  await form.getByRole('button', {name: 'Save'}).click()
  await expect(mayBeThere).toBeVisible()
  await form.getByRole('button', {name: 'Save'}).click()
  await button(/^Mezzeh/).click()
  await expect(page.getByText('Paired trips')).toHaveCount(1)
  await expect(page.getByText(/^Mezzeh/)).toHaveCount(2)

  await button(/^Manage students & crew/).click()
  await button('Add driver').click()
  await button('Add a new driver').click()
  await form.getByRole('textbox', {name: 'First name'}).fill('Samer')
  await form.getByRole('textbox', {name: 'Phone number'}).fill('0955123456')
  await lose('BusTemplateStaffAssign')
  await form.getByRole('button', {name: 'Add', exact: true}).click()
  await expect(mayBeThere).toBeVisible()
  await form.getByRole('button', {name: 'Add', exact: true}).click()
  await button(/^Samer/).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByRole('heading', {name: 'Trip crew (1)'})).toBeVisible()

  // Both trips go, though the answer to the first deletion is lost.
  await page.goBack()
  await button(/^More options: Mezzeh/)
    .first()
    .click()
  await page.getByRole('menuitem', {name: 'Delete both trips'}).click()
  await lose('BusTripTemplateDelete')
  await button('Delete').click()
  await expect(page.getByText('No trips yet')).toBeVisible()
})
