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

interface Section {
  id: string
  name: string
  student_count: number
  academic_year_id: string
  grade: {id: string; name: string}
}

async function sectionsOf(academic_year_id: string): Promise<Section[]> {
  const query = `query ($input: SectionListInput!) {
    sectionList(input: $input) {items {id name student_count academic_year_id grade {id name}}}
  }`
  return (await owner.ask(query, {input: {limit: 100, filter: {academic_year_id}}})).sectionList.items
}

async function currentYear(): Promise<{id: string; name: string}> {
  const {academicYearList} = await owner.ask('{academicYearList(input: {}) {items {id name is_current}}}')
  return academicYearList.items.find((year: {is_current: boolean}) => year.is_current)
}

const deleteSection = `mutation ($id: ID!, $to: ID) {sectionDelete(id: $id, move_to_section_id: $to) {id}}`

test('a section with students goes only when they have somewhere to move, and they arrive there', async () => {
  const year = await currentYear()
  const [first, second, ...others] = (await sectionsOf(year.id)) as [Section, Section, ...Section[]]
  await expect(owner.ask(deleteSection, {id: first.id})).rejects.toThrow('CONFLICT')
  const otherGrade = others.find(({grade}) => grade.id !== first.grade.id)!
  await expect(owner.ask(deleteSection, {id: first.id, to: otherGrade.id})).rejects.toThrow('CONFLICT')

  await owner.ask(deleteSection, {id: first.id, to: second.id})
  const [left] = await sectionsOf(year.id)
  expect(left).toMatchObject({id: second.id, student_count: first.student_count + second.student_count})
})

test('what was done with a section that is joined to another stays with its students', async () => {
  const [from, to] = (await sectionsOf((await currentYear()).id)) as [Section, Section]
  const roster = {name: 'تسليم الكتب', scope: 'SECTION', section_id: from.id}
  const create = 'mutation ($input: StudentRosterCreateInput!) {studentRosterCreate(input: $input) {id}}'
  const {id} = (await owner.ask(create, {input: roster})).studentRosterCreate
  const readers = async () => {
    const filter = {target_section_id: from.id}
    const query = `query ($filter: AnnouncementSchoolListInputFilter) {announcementSchoolList(input: {filter: $filter}) {
      items {id audience_students_count seen_students_count}}}`
    return (await owner.ask(query, {filter})).announcementSchoolList.items
  }
  const before = await readers()
  expect(before).toContainEqual(expect.objectContaining({audience_students_count: from.student_count}))

  await owner.ask(deleteSection, {id: from.id, to: to.id})
  const rosterOf = 'query ($id: ID!) {studentRosterGet(id: $id) {total}}'
  expect((await owner.ask(rosterOf, {id})).studentRosterGet.total).toBe(from.student_count + to.student_count)
  expect(await readers()).toEqual(before)
})

test('a day on which both sections were marked is one session when they are joined, with one mark for each', async () => {
  const [from, to] = (await sectionsOf((await currentYear()).id)) as [Section, Section]
  const {subjectList, studentList} = await owner.ask(
    `query ($grade: ID!, $section: ID!) {
      subjectList(input: {limit: 100, filter: {grade_id: $grade}}) {items {id name}}
      studentList(input: {limit: 2, filter: {section_id: $section}}) {items {user_id}}
    }`,
    {grade: from.grade.id, section: from.id},
  )
  const [early, late] = studentList.items.map(({user_id}: {user_id: string}) => user_id)
  const subject_id = subjectList.items.find(({name}: {name: string}) => name === 'الرياضيات').id
  const list = 'query ($input: AssessmentSeriesListInput!) {assessmentSeriesList(input: $input) {items {id}}}'
  const series_id = (await owner.ask(list, {input: {subject_id}})).assessmentSeriesList.items[0].id
  const query =
    'query ($input: AssessmentSeriesSessionInput!) {assessmentSeriesSession(input: $input) {date}}'
  const {date} = (await owner.ask(query, {input: {series_id, section_id: to.id}})).assessmentSeriesSession
  const mark = async ({id: section_id}: Section, student_user_id: string, numeric_score: number) => {
    const save =
      'mutation ($input: StudentGradeBatchSaveInput!) {studentGradeBatchSave(input: $input) {created_count}}'
    const series_session = {series_id, section_id, date}
    await owner.ask(save, {input: {series_session, grades: [{student_user_id, numeric_score}]}})
    await server.control('moveClock', {seconds: 1})
  }
  await mark(from, early, 4)
  const change =
    'mutation ($input: AssessmentSeriesUpdateInput!) {assessmentSeriesUpdate(input: $input) {id}}'
  await owner.ask(change, {input: {id: series_id, max_score: 20}})
  await mark(to, late, 18)
  await mark(to, early, 12)
  await mark(from, late, 5)

  await owner.ask(deleteSection, {id: from.id, to: to.id})
  const {studentGradeList} = await owner.ask(
    `query ($input: StudentGradeListInput!) {studentGradeList(input: $input) {
      items {student_user_id numeric_score assessment {max_score occurrence_date}}}}`,
    {input: {limit: 500, filter: {subject_id}}},
  )
  const assessment = {max_score: 10, occurrence_date: date}
  expect(
    studentGradeList.items.filter(
      ({assessment}: {assessment: {occurrence_date: string}}) => assessment.occurrence_date === date,
    ),
  ).toEqual([
    {student_user_id: early, numeric_score: 6, assessment},
    {student_user_id: late, numeric_score: 5, assessment},
  ])
})

test('a planned announcement goes where the students of its section go', async () => {
  const {id: year} = await currentYear()
  const [from, to] = (await sectionsOf(year)) as [Section, Section]
  const create = 'mutation ($input: AnnouncementCreateInput!) {announcementCreate(input: $input) {id}}'
  const input = {
    title: 'أحضروا الكتب',
    type: 'GENERAL',
    target_scope: 'SECTION',
    target_section_id: from.id,
    scheduled_at: '2100-01-01T08:00:00.000Z',
  }
  const {announcementCreate} = await owner.ask(create, {input})
  const query = `query ($id: ID!) {announcementGet(id: $id) {
    audience_students_count target_sections {name grade {name}}}}`
  const audience = async () => (await owner.ask(query, announcementCreate)).announcementGet

  await owner.ask(deleteSection, {id: from.id, to: to.id})
  const audience_students_count = from.student_count + to.student_count
  const joined = {name: to.name, grade: {name: to.grade.name}}
  expect(await audience()).toEqual({audience_students_count, target_sections: [joined]})

  const next = (await sectionsOf(year)).find(({grade}) => grade.id !== to.grade.id)!
  const rollover = 'mutation ($input: AcademicYearRolloverInput!) {academicYearRollover(input: $input) {id}}'
  await owner.ask(rollover, {input: {current_academic_year_id: year, name: 'عام جديد'}})
  expect(await audience()).toEqual({
    audience_students_count,
    target_sections: [{name: to.name, grade: {name: next.grade.name}}],
  })
})

test('a rollover moves every student up one grade, once', async () => {
  const before = await sectionsOf((await currentYear()).id)
  const input = {current_academic_year_id: (await currentYear()).id, name: 'عام جديد'}
  const rollover = 'mutation ($input: AcademicYearRolloverInput!) {academicYearRollover(input: $input) {id}}'
  const {academicYearRollover: newYear} = await owner.ask(rollover, {input})

  const gradeCounts = (sections: Section[]) => {
    const counts = new Map<string, number>()
    for (const {grade, student_count} of sections)
      counts.set(grade.id, (counts.get(grade.id) ?? 0) + student_count)
    return [...counts.values()]
  }
  expect(await currentYear()).toMatchObject({id: newYear.id, name: 'عام جديد'})
  expect(gradeCounts(await sectionsOf(newYear.id))).toEqual([0, ...gradeCounts(before).slice(0, -1)])
  await expect(owner.ask(rollover, {input})).rejects.toThrow('CONFLICT')
})

test('a rollover takes books and bus riders along, and lets go whoever has finished', async () => {
  const count = async () => {
    const {all, riders, subjectList} = await owner.ask(
      `query ($year: ID) {
        all: studentList(input: {}) {total}
        riders: studentList(input: {filter: {bus_enrolled: true}}) {total}
        subjectList(input: {filter: {academic_year_id: $year}, limit: 1}) {items {id}}
      }`,
      {year: (await currentYear()).id},
    )
    const books = 'query ($id: ID!) {subjectBookList(input: {filter: {subject_id: $id}}) {total}}'
    const {subjectBookList} = await owner.ask(books, {id: subjectList.items[0].id})
    return {students: all.total, riders: riders.total, books: subjectBookList.total}
  }
  const before = await count()
  const year = await currentYear()
  const preview = 'query ($id: ID!) {academicYearRolloverPreview(academic_year_id: $id) {graduating_count}}'
  const {academicYearRolloverPreview} = await owner.ask(preview, {id: year.id})
  const rollover = 'mutation ($input: AcademicYearRolloverInput!) {academicYearRollover(input: $input) {id}}'
  await owner.ask(rollover, {input: {current_academic_year_id: year.id, name: 'عام جديد'}})

  const after = await count()
  expect(after.students).toBe(before.students - academicYearRolloverPreview.graduating_count)
  expect(after.riders).toBeGreaterThan(0)
  expect(after.books).toBe(before.books)
  expect(after.books).toBeGreaterThan(0)

  const {studentList} = await owner.ask('{studentList(input: {limit: 1}) {items {user_id}}}')
  const taught = 'query ($id: ID) {subjectList(input: {filter: {student_user_id: $id}}) {items {name}}}'
  const {subjectList} = await owner.ask(taught, {id: studentList.items[0].user_id})
  const names = subjectList.items.map(({name}: {name: string}) => name)
  expect(names, 'last year’s subjects are no longer taught').toEqual([...new Set(names)])
})
