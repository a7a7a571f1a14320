import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer
let owner: TestClient

beforeEach(async () => {
  server = await startSchoolServer()
  owner = await TestClient.signIn(server, '0911000001')
})
afterEach(() => server.close())

const change: TestClient['change'] = (...mutation) => owner.change(...mutation)

interface Year {
  id: string
  name: string
  start_date: string
  end_date: string
  is_current: boolean
}

/** The newest first. */
const years = async (): Promise<Year[]> =>
  (await owner.ask('{academicYearList(input: {}) {items {id name start_date end_date is_current}}}'))
    .academicYearList.items

const sectionsOf = async (academic_year_id: string) => {
  const query = `query ($input: SectionListInput!) {sectionList(input: $input) {items {id name grade_id}}}`
  return (await owner.ask(query, {input: {limit: 100, filter: {academic_year_id}}})).sectionList.items
}

const classOf = async (section_id: string) => {
  const query = `query ($id: ID!) {studentList(input: {limit: 100, filter: {section_id: $id}}) {
    items {id user_id is_active section {id name grade_id academic_year_id}}}}`
  return (await owner.ask(query, {id: section_id})).studentList.items
}

const recordOf = async (id: string) =>
  (
    await owner.ask(
      'query ($id: ID!) {studentGet(id: $id) {is_active section {name grade_id academic_year_id}}}',
      {id},
    )
  ).studentGet

const rollOver = (from: Year, year: Partial<Year> = {}) =>
  change('academicYearRollover', {current_academic_year_id: from.id, name: 'عام جديد', ...year})

/** Changes the school's year, and nothing else. */
const goTo = async ({id}: Year) => {
  const query = 'query ($id: ID!) {termList(input: {filter: {academic_year_id: $id}}) {items {id}}}'
  const [term] = (await owner.ask(query, {id})).termList.items
  await owner.ask('mutation ($id: ID!) {adminTermSetCurrent(id: $id) {id}}', term)
}

test('after a rollover last year’s papers, attendance and announcements read as they did before', async () => {
  const year = (await years()).find(({is_current}) => is_current)!
  const [section] = await sectionsOf(year.id)
  const period = {kind: 'YEAR', academic_year_id: year.id, section_id: section.id}
  await change('reportCardBulkGenerate', period, '{created}')
  await change('reportCardBulkPublish', {...period, confirm_incomplete: true}, '{published}')
  const {id: roster} = await change('studentRosterCreate', {
    name: 'تسليم الكتب',
    scope: 'GRADE',
    grade_id: section.grade_id,
  })
  const [student] = await classOf(section.id)
  const entries = [{student_user_id: student.user_id, checked: true}]
  await change('studentRosterEntriesSet', {roster_id: roster, entries}, '{checked_count}')

  const {attendanceList, announcementSchoolList} = await owner.ask(`{
    attendanceList(input: {limit: 1}) {items {date}}
    announcementSchoolList(input: {limit: 1, filter: {type: POINTS_CHALLENGE}}) {items {id}}
  }`)
  const read = () =>
    owner.ask(
      `query ($cards: ReportCardListInput!, $report: MarkReportInput!, $roster: ID!, $day: String, $challenge: ID!, $section: ID!) {
        studentList(input: {limit: 100, filter: {section_id: $section}}) {items {id}}
        attendanceDaily(date: $day) {total_sections_count not_recorded_count totals {total absent: unexcused_absence}
          rows {student_user_id section {id}}}
        announcementSchoolList(input: {limit: 100}) {items {id target_scope audience_students_count}}
        challengeRoster(announcement_id: $challenge) {rows {student_user_id points_count}}
        reportCardList(input: $cards) {items {id gpa rank_in_section total_students missing_subject_count
          year_mark_sheet {overall_percentage subjects {subject {id} percentage missing_term_ids}}}}
        markReport(input: $report) {rows {student_user_id rank overall_percentage cells {percentage}}}
        studentRosterGet(id: $roster) {checked_count total rows {student_user_id checked}}}`,
      {
        cards: {limit: 100, filter: {section_id: section.id, academic_year_id: year.id}},
        report: {section_id: section.id, academic_year_id: year.id},
        roster,
        day: attendanceList.items[0].date,
        challenge: announcementSchoolList.items[0].id,
        section: section.id,
      },
    )
  const before = await read()
  expect(before.reportCardList.items.length).toBeGreaterThan(20)
  expect(before.studentRosterGet).toMatchObject({checked_count: 1})
  await rollOver(year)
  expect(await read()).toEqual(before)
  // A card that is issued again says the same.
  const [card] = before.reportCardList.items
  const {reportCardGet} = await owner.ask('query ($id: ID!) {reportCardGet(id: $id) {student_user_id}}', card)
  const again = {student_user_id: reportCardGet.student_user_id, academic_year_id: year.id}
  expect(await change('reportCardGenerate', again, '{id gpa rank_in_section}')).toEqual({
    id: card.id,
    gpa: card.gpa,
    rank_in_section: card.rank_in_section,
  })
})

test('a rollover takes the year that was planned, with its terms and with who is to stay down', async () => {
  const [planned, year] = (await years()) as [Year, Year]
  const sections = await sectionsOf(year.id)
  const [stays] = await classOf(sections[0].id)
  const place = {academic_year_id: planned.id, grade_id: sections[0].grade_id}
  await change('studentEnrollmentCreate', {...place, student_user_id: stays.user_id})
  const [repeats, leaves] = await classOf(sections.at(-1).id)

  await expect(rollOver(year, {name: year.name})).rejects.toThrow('another name')
  const dates = {start_date: planned.start_date, end_date: planned.end_date.replace(/..$/, '28')}
  const inArabicDigits = planned.name.replace(/\d/g, digit => '٠١٢٣٤٥٦٧٨٩'[Number(digit)]!)
  expect((await rollOver(year, {...dates, name: inArabicDigits})).id).toBe(planned.id)
  expect(await years()).toHaveLength(3)
  const query = `query ($id: ID!) {termList(input: {filter: {academic_year_id: $id}}) {items {start_date end_date}}}`
  const {items: terms} = (await owner.ask(query, planned)).termList
  expect([terms[0].start_date, terms[1].end_date]).toEqual([dates.start_date, dates.end_date])

  expect(await recordOf(stays.id)).toEqual({
    is_active: true,
    section: {name: stays.section.name, grade_id: stays.section.grade_id, academic_year_id: planned.id},
  })
  expect(await recordOf(leaves.id)).toEqual({is_active: false, section: null})
  // A student who repeats the last grade is enrolled again, and so is active again.
  const [last] = (await sectionsOf(planned.id)).slice(-1)
  await change('studentEnrollmentCreate', {
    student_user_id: repeats.user_id,
    grade_id: last.grade_id,
    section_id: last.id,
  })
  expect((await classOf(last.id)).map(({id}: {id: string}) => id)).toContain(repeats.id)
})

test('the last grade is there again once the school is back in its year, and has left in the next', async () => {
  const year = (await years()).find(({is_current}) => is_current)!
  const lastSection = (await sectionsOf(year.id)).at(-1)
  const before = await classOf(lastSection.id)
  const next = await rollOver(year)
  await goTo(year)
  expect(await classOf(lastSection.id)).toEqual(before)
  await goTo(next)
  expect(await recordOf(before[0].id)).toEqual({is_active: false, section: null})
})

test('who was taken out of the school stays away when it looks into last year and comes back', async () => {
  const [, year, lastYear] = (await years()) as [Year, Year, Year]
  const [student] = await classOf((await sectionsOf(year.id)).at(-1).id)
  const query = `query ($id: ID!) {
    studentEnrollmentList(input: {filter: {student_user_id: $id}}) {items {id academic_year_id}}}`
  const {items} = (await owner.ask(query, {id: student.user_id})).studentEnrollmentList
  for (const one of items.filter(
    ({academic_year_id}: {academic_year_id: string}) => academic_year_id === year.id,
  ))
    await owner.ask('mutation ($id: ID!) {studentEnrollmentRemove(id: $id) {id}}', one)
  await goTo(lastYear)
  await goTo(year)
  expect(await recordOf(student.id)).toEqual({is_active: false, section: null})
})

test('a new year’s students pay its fees, not those of the year before', async () => {
  const year = (await years()).find(({is_current}) => is_current)!
  const {id: academic_year_id} = await rollOver(year)
  const {studentImportList} = await owner.ask('{studentImportList(input: {}) {items {id}}}')
  const [{id}] = studentImportList.items
  const {created_count} = await change('studentImportApprove', {id, confirm_errors: true}, '{created_count}')
  const query = `query ($filter: TuitionPlanSearchFilterInput) {tuitionPlanSearch(input: {filter: $filter, limit: 100}) {
    items {overdue_amount template {academic_year_id}}}}`
  const {items} = (await owner.ask(query, {filter: {academic_year_id}})).tuitionPlanSearch
  expect(items).toHaveLength(created_count)
  expect(new Set(items.map((plan: object) => JSON.stringify(plan)))).toEqual(
    new Set([JSON.stringify({overdue_amount: 0, template: {academic_year_id}})]),
  )
})

interface Fee {
  id: string
  name: string
  is_bus: boolean
  total_amount: number
  subject: {id: string} | null
  installments: {due_date: string; amount: number}[]
}

const feesOf = async (academic_year_id: string): Promise<Fee[]> => {
  const query = `query ($filter: TuitionTemplateListInputFilter) {tuitionTemplateList(input: {limit: 100, filter: $filter}) {
    items {id name is_bus total_amount subject {id} installments {due_date amount}}}}`
  return (await owner.ask(query, {filter: {academic_year_id, is_active: true}})).tuitionTemplateList.items
}

test('a bus fee that is raised in the new year falls due there, and leaves last year’s families alone', async () => {
  const year = (await years()).find(({is_current}) => is_current)!
  const owed = () =>
    owner.ask(
      'query ($id: ID!) {tuitionPlanSummary(filter: {academic_year_id: $id}) {net_amount outstanding_amount}}',
      year,
    )
  const [before, fees] = [await owed(), await feesOf(year.id)]
  const {id} = await rollOver(year)
  const newFees = await feesOf(id)
  const asked = ({name, total_amount, installments}: Fee) => [name, total_amount, installments.length]
  expect(newFees.map(asked)).toEqual(fees.map(asked))

  const bus = newFees.find(({is_bus}) => is_bus)!
  expect(bus.installments[0]!.due_date > year.end_date).toBe(true)
  const installments = bus.installments.map(one => ({...one, amount: 500_000}))
  await change('tuitionTemplateUpdate', {id: bus.id, total_amount: 1_000_000, installments})
  await change('tuitionTemplateApply', {template_id: bus.id}, '{plans_linked}')
  expect(await owed()).toEqual(before)
})

test('into a year that was planned, a course’s fee goes along only where its course is', async () => {
  const [planned, year] = (await years()) as [Year, Year]
  const {subjectList, termList} = await owner.ask(
    `query ($from: ID!, $to: ID!) {
      subjectList(input: {limit: 2, filter: {academic_year_id: $from}}) {items {id name grade_id}}
      termList(input: {filter: {academic_year_id: $to}}) {items {id}}}`,
    {from: year.id, to: planned.id},
  )
  for (const {id, name} of subjectList.items)
    await change('tuitionTemplateCreate', {name, subject_id: id, total_amount: 1000})
  const [{name, grade_id}] = subjectList.items
  const subject = await change('subjectCreate', {
    ...{name, grade_id, academic_year_id: planned.id, grading_method: 'NUMERIC'},
    term_ids: [termList.items[0].id],
  })
  await rollOver(year, {name: planned.name})
  const ofCourses = (await feesOf(planned.id)).filter(fee => fee.total_amount === 1000)
  expect(ofCourses).toMatchObject([{name, subject}])
})

test('nobody gets into a section of another year', async () => {
  const [, year, lastYear] = (await years()) as [Year, Year, Year]
  const [section] = await sectionsOf(year.id)
  const [{id: section_id, grade_id}] = await sectionsOf(lastYear.id)
  const [student] = await classOf(section.id)
  const {studentEnrollmentList} = await owner.ask(
    'query ($id: ID!) {studentEnrollmentList(input: {filter: {student_user_id: $id}}) {items {id academic_year_id mode}}}',
    {id: student.user_id},
  )
  const {id} = studentEnrollmentList.items.find(
    (one: {academic_year_id: string; mode: string}) =>
      one.academic_year_id === year.id && one.mode === 'GRADE',
  )
  const refused = [
    change('studentEnrollmentUpdate', {id, section_id}),
    change('studentUpdate', {id: student.id, section_id}),
    change('studentEnroll', {first_name: 'نور', last_name: 'العلي', grade_id, section_id}, '{student {id}}'),
  ]
  for (const attempt of refused) await expect(attempt).rejects.toThrow('another academic year')
  expect(await recordOf(student.id)).toMatchObject({section: {academic_year_id: year.id}})
})

test('the last marks of a year can still be saved when the next one has begun', async () => {
  const year = (await years()).find(({is_current}) => is_current)!
  const teacher = await TestClient.signIn(server, '0911000003')
  const {userMine} = await teacher.ask('{userMine {id}}')
  const {teacherAssignmentList} = await teacher.ask(
    'query ($id: ID!) {teacherAssignmentList(input: {filter: {teacher_user_id: $id}}) {items {subject_id}}}',
    userMine,
  )
  const {studentGradeList} = await teacher.ask(
    'query ($filter: StudentGradeListInputFilter!) {studentGradeList(input: {filter: $filter}) {items {assessment_id student_user_id}}}',
    {filter: {subject_id: teacherAssignmentList.items[0].subject_id}},
  )
  const [{assessment_id, student_user_id}] = studentGradeList.items
  await rollOver(year)
  const {studentGradeBatchSave} = await teacher.ask(
    'mutation ($input: StudentGradeBatchSaveInput!) {studentGradeBatchSave(input: $input) {grades {student_user_id numeric_score}}}',
    {input: {assessment_id, grades: [{student_user_id, numeric_score: 0.25}]}},
  )
  expect(studentGradeBatchSave.grades).toContainEqual({student_user_id, numeric_score: 0.25})
})
