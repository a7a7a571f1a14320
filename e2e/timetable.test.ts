import type {Page} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {connect} from './connect'
import {signIn} from './signIn'
import {expect, test} from './test'

test.use({locale: 'en'})

const newSchool = 'مدرسة الربيع الجديدة'

/** Both belong to the new school, which has terms but no grades. */
const [supervisor, teacher] = ['0911000002', '0911000015']

async function enterNewSchool(page: Page) {
  await page.goto('/')
  await page.getByRole('button', {name: 'Menu', exact: true}).click()
  await page.getByRole('button', {name: newSchool}).click()
  await expect(page.getByRole('heading', {name: newSchool}).first()).toBeVisible()
}

const choose = (page: Page, text: string) => page.getByRole('dialog').getByText(text, {exact: true}).click()

test('a new school gets subjects, a bell schedule and a week of lessons, which its teacher sees', async ({
  page,
  school,
  signIn: signInOn,
  browser,
}) => {
  test.slow()
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  await signInOn(supervisor)
  await enterNewSchool(page)

  await test.step('has two grades and a section', async () => {
    const token = await page.evaluate(() => localStorage.getItem('secure.auth_token'))
    const client = new TestClient(school.url, token!)
    const {academicYearList} = await client.ask('{academicYearList(input: {}) {items {id is_current}}}')
    const year = academicYearList.items.find(({is_current}: {is_current: boolean}) => is_current)
    const addGrade = 'mutation ($input: GradeCreateInput!) {gradeCreate(input: $input) {id}}'
    const {gradeCreate} = await client.ask(addGrade, {input: {name: 'Fifth', order: 1}})
    await client.ask(addGrade, {input: {name: 'Sixth', order: 2}})
    const input = {name: 'A', grade_id: gradeCreate.id, academic_year_id: year.id}
    await client.ask('mutation ($input: SectionCreateInput!) {sectionCreate(input: $input) {id}}', {input})
  })

  await test.step('adds subjects to both', async () => {
    await page.goto('/supervisor/subjects')
    for (const [name, grade] of [
      ['Physics', 'Fifth'],
      ['Music', 'Fifth'],
      ['Physics', 'Sixth'],
    ] as const) {
      await button('New Subject').click()
      await page.getByRole('textbox', {name: 'Subject'}).fill(name)
      await button(/^Grade, /).click()
      await choose(page, grade)
      await button('Save').click()
      await expect(page).toHaveURL(/subjects$/)
    }
    await expect(page.getByText('Physics')).toHaveCount(1)
    await expect(page.getByText('Music')).toBeVisible()
  })

  await test.step('lays out the day, with a shorter one at the end of the week', async () => {
    await page.goto('/supervisor/timetable/periods')
    await button('Create the whole day').click()
    for (let count = 7; count > 2; count--) await button(`Set Number of periods to ${count - 1}`).click()
    await button('Create').click()
    await button('Another day').click()
    await page.getByRole('dialog').getByRole('button').last().click()
    const endFirst = async (before: string, hour: string) => {
      await button(`End Time, ${before}: Period 1`).click()
      await page.getByRole('dialog').getByText(hour, {exact: true}).last().click()
      await page.getByRole('dialog').getByRole('button', {name: '30', exact: true}).click()
      await button('Confirm').click()
      await button('Save').click()
    }
    await endFirst('08:45', '09')
    await expect(page.getByRole('alert').getByText('Period 2 starts before')).toBeInViewport()
    await endFirst('09:30', '08')
    await expect(page.getByText('Bell schedule saved')).toBeVisible()
  })

  const pickSubject = async (name: string) => {
    await button(/^Subject, /).click()
    await choose(page, name)
  }
  await test.step('enters the week of the section; a subject brings its teacher', async () => {
    await page.goto('/supervisor/timetable')
    await button('Select Section').click()
    await choose(page, 'A')
    const lessons = page.getByText(/^\d+ lessons?$/)
    await expect(lessons).toHaveText('0 lessons')
    await button('Add Schedule Slot').click()
    const week = page.getByRole('radiogroup', {name: 'Day'}).getByRole('radio')
    await expect(week).toHaveCount(5)
    const days = await week.allTextContents()
    for (const [index, day] of days.entries()) {
      if (index > 0) await button('Add Schedule Slot').click()
      await page.getByRole('radio', {name: day}).click()
      // The form offers the first free lesson of the day on which it was opened: today's.
      await button(/^Slot #, /).click()
      await choose(page, 'Period 1')
      await pickSubject('Physics')
      if (index === 0) {
        await button(/^Teacher/).click()
        await choose(page, 'سلمى الأيوبي')
        await button('Save and next').click()
        await expect(page.getByText('Assign the teacher to the subject before saving')).toBeVisible()
        await button('Assign to this subject').click()
        await page.getByRole('dialog').getByRole('button', {name: 'Assign to this subject'}).click()
        await expect(page.getByText('Teacher assigned')).toBeVisible()
      }
      await expect(button(/^Teacher.*سلمى الأيوبي/)).toBeVisible()
      await button('Save and next').dblclick()
      await expect(button(/^Slot #, Period 2/)).toBeVisible()
      await pickSubject('Music')
      await button('Save').click()
      await expect(lessons).toHaveText(`${2 * index + 2} lessons`)
    }
  })

  await test.step('makes today a holiday', async () => {
    await page.goto('/supervisor/calendar/holidays')
    await button('Add holiday').click()
    await page.getByRole('textbox', {name: 'Holiday name'}).fill('Spring feast')
    await button(/^Start Date/).click()
    // The new school is further east than its supervisor.
    const today = new Date().toLocaleDateString('en', {timeZone: 'Asia/Kathmandu', day: 'numeric'})
    await choose(page, today)
    await button('Save').click()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(page.getByText('Spring feast')).toBeVisible()
  })

  await test.step('its teacher, who reads Arabic, has lessons on the other days', async () => {
    const baseURL = process.env.PROGRAM_URL!
    const phone = await browser.newPage({baseURL, locale: 'ar', timezoneId: 'Asia/Damascus'})
    const errors = await connect(phone, school)
    await signIn(phone, school, teacher)
    await phone.goto('/')
    await expect(phone.getByText('اليوم عطلة: Spring feast')).toBeVisible()
    await phone.goto('/teacher/calendar')
    await expect(phone.getByText('Spring feast')).toBeVisible()
    await expect(phone.getByText('Physics')).toBeHidden()
    // The weeks before and after are in the page too, and cannot be reached.
    await phone.locator('button[aria-label*="دوام"]:not([inert] *)').first().click()
    await expect(phone.getByText('Physics')).toBeVisible()
    // Nobody gives the other lessons yet: they are not the teacher's own.
    await expect(phone.getByText('Music')).toBeHidden()
    expect(errors).toEqual([])
    await phone.close()
  })
})

test('a lesson is added once though its answer is lost, and moves on when a colleague was quicker', async ({
  page,
  school,
  signIn: signInOn,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  await signInOn('0911000001')
  await page.goto('/supervisor/timetable')
  await button('Select Section').click()
  await choose(page, 'الصف الأول')
  await choose(page, 'أ')
  await expect(page.getByText('35 lessons')).toBeVisible()
  await button('Add Schedule Slot').click()
  await expect(button(/^Slot #, Period 8/)).toBeVisible()
  const enter = async (start: string) => {
    for (const [field, hour] of [
      ['Start Time', start],
      ['End Time', '16'],
    ] as const) {
      await button(new RegExp(`^${field}`)).click()
      await choose(page, hour)
      await button('Confirm').click()
    }
    await button(/^Subject, /).click()
    await choose(page, 'العلوم')
  }
  await enter('14')
  await school.control('addFault', {on: 'ScheduleSlotCreate', times: 1, drop: 'reply'})
  await button('Save').click()
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  await button('Save and next').click()
  await page
    .getByRole('dialog', {name: 'Is it one of these?'})
    .getByRole('button', {name: /^العلوم/})
    .click()
  await expect(button(/^Slot #, Period 9/)).toBeVisible()
  await enter('15')
  const client = await TestClient.signIn(school, '0911000002')
  const list = `query ($input: ScheduleSlotListInput!) {scheduleSlotList(input: $input) {items {
    section_id term_id subject_id day_of_week slot_number start_time end_time}}}`
  const {sectionList} = await client.ask('{sectionList(input: {limit: 100}) {items {id name grade {order}}}}')
  const section = sectionList.items.findLast(
    ({name, grade}: {name: string; grade: {order: number}}) => name === 'أ' && grade.order === 1,
  )
  const {scheduleSlotList} = await client.ask(list, {input: {filter: {section_id: section.id}, limit: 100}})
  const added = scheduleSlotList.items.find(({slot_number}: {slot_number: number}) => slot_number === 8)
  const other = scheduleSlotList.items.find(
    ({subject_id}: {subject_id: string}) => subject_id !== added.subject_id,
  )
  await client.ask('mutation ($input: ScheduleSlotCreateInput!) {scheduleSlotCreate(input: $input) {id}}', {
    input: {...added, slot_number: 9, subject_id: other.subject_id},
  })
  await button('Save').click()
  await expect(page.getByText('Another lesson takes this period')).toBeVisible()
  await expect(button(/^Slot #, Period 10/)).toBeVisible()
  await button('Save').click()
  await button('None of these: save').click()
  await expect(page.getByText('38 lessons')).toBeVisible()
})

test('two lessons of a full day change places, and each gets the hour of its place; a new room moves none', async ({
  page,
  school,
  signIn: signInOn,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const colleague = await TestClient.signIn(school, '0911000002')
  const {sectionList} = await colleague.ask(
    '{sectionList(input: {limit: 100}) {items {id name grade {order}}}}',
  )
  const section = sectionList.items.findLast(
    ({name, grade}: {name: string; grade: {order: number}}) => name === 'أ' && grade.order === 1,
  )
  const {termList} = await colleague.ask('{termList(input: {}) {items {id is_current}}}')
  const term = termList.items.find(({is_current}: {is_current: boolean}) => is_current)
  const lessons = async (day_of_week: string) => {
    const list = `query ($input: ScheduleSlotListInput!) {scheduleSlotList(input: $input) {items {
      id subject {name} slot_number start_time end_time room}}}`
    const filter = {section_id: section.id, term_id: term.id, day_of_week}
    return (await colleague.ask(list, {input: {filter}})).scheduleSlotList.items
  }
  const [first, second] = (await lessons('MONDAY')).map(
    ({subject}: {subject: {name: string}}) => subject.name,
  )

  await signInOn('0911000001')
  await page.goto('/supervisor/timetable')
  await button('Select Section').click()
  await choose(page, 'الصف الأول')
  await choose(page, 'أ')
  await page.getByRole('button', {name: 'Mon', exact: false}).first().click()
  const edits = page.getByRole('button', {name: /^Edit: /})
  await expect(edits).toHaveCount(7)
  const clash = page.getByText('The class has another lesson at this time')
  const move = async (subject: string, time: string, period: string, clashes = false) => {
    await button(`Edit: ${subject}, ${time}`).click()
    await button(/^Slot #, /).click()
    await choose(page, period)
    await expect(clash).toBeVisible({visible: clashes})
    await button('Save').click()
    await expect(edits).toHaveCount(7)
  }
  await move(first, '08:00', 'Period 8')
  await move(second, '08:50', 'Period 1', true)
  await move(first, '08:00', 'Period 2')
  await expect(button(`Edit: ${second}, 08:00`)).toBeVisible()
  await expect(button(`Edit: ${first}, 08:50`)).toBeVisible()

  // A colleague moves a lesson that the page still shows in its old place, and puts another one there.
  const change = 'mutation ($input: ScheduleSlotUpdateInput!) {scheduleSlotUpdate(input: $input) {id}}'
  const [, , third, fourth] = await lessons('MONDAY')
  const elsewhere = {day_of_week: 'TUESDAY', slot_number: 9, start_time: '14:40', end_time: '15:25'}
  await colleague.ask(change, {input: {id: third.id, ...elsewhere}})
  await colleague.ask(change, {input: {id: fourth.id, slot_number: 3}})
  await button(/^Edit: .*, 09:40$/).click()
  await page.getByRole('textbox', {name: /^Room/}).fill('Lab')
  await button('Save').click()
  await expect(edits).toHaveCount(6)
  const {day_of_week, ...there} = elsewhere
  expect(await lessons(day_of_week)).toContainEqual({...third, ...there, room: 'Lab'})
})

test('a substitute gets the lessons of a teacher who is ill, and gives them back', async ({
  page,
  school,
  signIn: signInOn,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const question = page.getByRole('dialog')
  const office = await TestClient.signIn(school, '0911000001')
  const links = `{teacherAssignmentList(input: {limit: 100}) {items {
    section_id subject_id teacher_user_id subject {name} teacher {first_name last_name}
    section {name grade {name}}}}}`
  const {items} = (await office.ask(links)).teacherAssignmentList
  const {termList} = await office.ask('{termList(input: {}) {items {id is_current}}}')
  const term = termList.items.find(({is_current}: {is_current: boolean}) => is_current)
  const {subject, section, teacher, teacher_user_id, subject_id, section_id} = items[0]
  const colleague = items.find((other: typeof teacher) => other.teacher_user_id !== teacher_user_id)
  const nameOf = ({first_name, last_name}: typeof teacher) => `${first_name} ${last_name}`
  const [ill, substitute] = [nameOf(teacher), nameOf(colleague.teacher)]
  const lessons = async () => {
    const list = `query ($input: ScheduleSlotListInput!) {scheduleSlotList(input: $input) {items {
      id teacher_user_id}}}`
    const filter = {section_id, term_id: term.id, subject_id}
    return (await office.ask(list, {input: {filter, limit: 100}})).scheduleSlotList.items
  }
  const givers = async () => new Set((await lessons()).map((slot: typeof teacher) => slot.teacher_user_id))
  const chooseClass = async () => {
    await choose(page, section.grade.name)
    await choose(page, section.name)
  }
  await signInOn('0911000001')
  await page.goto('/supervisor/teacher-assignments/create')
  await button(/^Teacher/).click()
  await page.getByRole('dialog').getByRole('searchbox').fill(substitute)
  await question.getByRole('button', {name: substitute}).click()
  await button(/^Section/).click()
  await chooseClass()
  await page.getByRole('checkbox', {name: subject.name, exact: true}).click()
  const give = async () => {
    await button('Save').click()
    await expect(question).toContainText(`Give these lessons to ${substitute}?`)
    await expect(question).toContainText(subject.name)
    await expect(question).toContainText(`taught by ${ill}.`)
    await button('Confirm').click()
  }
  // The line breaks half-way.
  await school.control('addFault', {on: 'ScheduleSlotUpdate', times: 1, status: 503})
  await give()
  await expect(page.getByText('Some lessons may not have the right teacher yet')).toBeVisible()
  await give()
  await expect.poll(givers).toEqual(new Set([colleague.teacher_user_id]))

  const edit = async (name: string) => {
    await page.goto('/supervisor/staff-tab')
    await page.getByRole('searchbox').fill(name)
    await button(new RegExp(`^${name}`))
      .first()
      .click()
    await button('Edit User').click()
  }
  const remove = async () => {
    await button(`Delete: ${subject.name}, ${section.grade.name} — ${section.name}`).click()
    await button('Confirm').click()
  }
  await edit(substitute)
  await remove()
  await expect(page.getByText(`lessons are taught by ${ill}.`)).toBeVisible()
  expect(await givers()).toEqual(new Set([teacher_user_id]))

  await edit(ill)
  await remove()
  await expect(page.getByText('lessons have no teacher.')).toBeVisible()
  expect(await givers()).toEqual(new Set([null]))

  // A colleague who shares the subject keeps his lesson.
  const [{id}] = await lessons()
  await office.ask('mutation ($input: ScheduleSlotUpdateInput!) {scheduleSlotUpdate(input: $input) {id}}', {
    input: {id, teacher_user_id: colleague.teacher_user_id},
  })
  await button('Add Class Link').click()
  await chooseClass()
  await choose(page, subject.name)
  await question.getByRole('button').last().click()
  await expect(question).toContainText(`One lesson is taught by ${substitute}.`)
  await button('Not now').click()
  await expect(question).toContainText('lessons have no teacher.')
  await button('Confirm').click()
  await expect.poll(givers).toEqual(new Set([colleague.teacher_user_id, teacher_user_id]))
})

test('a bell schedule that cannot be had is not taken for an empty one', async ({
  page,
  signIn: signInOn,
  school,
}) => {
  await school.control('addFault', {on: 'SchoolSettings', status: 503})
  await signInOn('0911000001')
  await page.goto('/supervisor/timetable/periods')
  await expect(page.getByRole('button', {name: 'Retry'})).toBeVisible()
  await school.control('clearFaults')
  await page.reload()
  await expect(page.getByRole('button', {name: 'Delete: Period 7'})).toBeVisible()
})

test('whoever changes the bells in the first term reads that lessons of the second keep their times', async ({
  page,
  signIn: signInOn,
  school,
}) => {
  const office = await TestClient.signIn(school, '0911000001')
  const {termList} = await office.ask('{termList(input: {}) {items {id academic_year_id is_current}}}')
  const second = termList.items.find(({is_current}: {is_current: boolean}) => is_current)
  const first = termList.items.find(
    (term: typeof second) => term.academic_year_id === second.academic_year_id,
  )
  await signInOn('0911000001')
  const notice = page.getByText(/^Lessons that are already entered for a later term/)
  await page.goto('/supervisor/timetable/periods')
  await expect(page.getByText('Apply to the Second Term')).toBeVisible()
  await expect(notice).toBeHidden()
  await office.ask('mutation ($id: ID!) {adminTermSetCurrent(id: $id) {id}}', first)
  await page.reload()
  await expect(notice).toBeVisible()
})

test('a teacher who looks at one class reads how many lessons that one has', async ({page, signIn}) => {
  await signIn('0911000003')
  await page.goto('/supervisor/timetable')
  await expect(page.getByText('70 lessons')).toBeVisible()
  await page.getByRole('button', {name: /^أ — الصف الثاني/}).click()
  await expect(page.getByText('35 lessons')).toBeVisible()
})
