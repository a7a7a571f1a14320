import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer
let teacher: TestClient
let place: {subject_id: string; section_id: string}

beforeEach(async () => {
  server = await startSchoolServer()
  teacher = await TestClient.signIn(server, '0911000003')
  const {userMine} = await teacher.ask('{userMine {id}}')
  const filter = {teacher_user_id: userMine.id}
  const assignments = `query ($input: TeacherAssignmentListInput!) {
    teacherAssignmentList(input: $input) {items {subject_id section_id}}
  }`
  place = (await teacher.ask(assignments, {input: {filter}})).teacherAssignmentList.items[0]
})
afterEach(() => server.close())

const save = `mutation ($input: StudentGradeBatchSaveInput!) {
  studentGradeBatchSave(input: $input) {
    created_count updated_count unchanged_count removed_count grades {student_user_id numeric_score}
  }
}`

interface Mark {
  student_user_id: string
  numeric_score: number
}

test('marks are saved all or none, and the answer holds every mark there is', async () => {
  const filter = {subject_id: place.subject_id}
  const {assessmentList} = await teacher.ask(
    'query ($input: AssessmentListInput!) {assessmentList(input: $input) {items {id max_score}}}',
    {input: {filter}},
  )
  const {id: assessment_id, max_score} = assessmentList.items.at(-1)
  const marks = async (): Promise<Mark[]> => {
    const list = `query ($input: StudentGradeListInput!) {
      studentGradeList(input: $input) {items {student_user_id numeric_score}}
    }`
    const input = {filter: {...filter, assessment_id}, limit: 500}
    return (await teacher.ask(list, {input})).studentGradeList.items
  }
  const {studentList} = await teacher.ask(
    'query ($input: StudentListInput!) {studentList(input: $input) {items {user_id}}}',
    {input: {filter: {section_id: place.section_id}}},
  )
  const [first, second] = studentList.items.map((student: {user_id: string}) => student.user_id)
  const before = await marks()

  const wrong = [
    {student_user_id: first, numeric_score: 1},
    {student_user_id: second, numeric_score: max_score + 1},
  ]
  const refused = await teacher
    .post('/graphql', {query: save, variables: {input: {assessment_id, grades: wrong}}})
    .then(answer => answer.json())
  expect(refused.errors[0].extensions.errors).toMatchObject([{field: 'grades.1.numeric_score'}])
  expect(await marks()).toEqual(before)

  const grades = [
    {student_user_id: first, numeric_score: 0.25},
    {student_user_id: second, clear: true},
  ]
  const {studentGradeBatchSave: saved} = await teacher.ask(save, {input: {assessment_id, grades}})
  expect(saved.removed_count).toBe(1)
  expect(saved.grades).toEqual(await marks())
  expect(saved.grades).toContainEqual({student_user_id: first, numeric_score: 0.25})
  expect(saved.grades).toHaveLength(before.length - 1)
})

test('a session begins with its first mark, and its turn falls to who has waited longest', async () => {
  const {assessmentSeriesList} = await teacher.ask(
    `query ($input: AssessmentSeriesListInput!) {
      assessmentSeriesList(input: $input) {items {id occurrence_count}}
    }`,
    {input: {subject_id: place.subject_id}},
  )
  const [series] = assessmentSeriesList.items
  const where = {series_id: series.id, section_id: place.section_id}
  const session = async () => {
    const query = `query ($input: AssessmentSeriesSessionInput!) {
      assessmentSeriesSession(input: $input) {
        date is_today turn_size occurrence {id} grades {id}
        roster {student_user_id in_turn total_marked_count}
      }
    }`
    return (await teacher.ask(query, {input: where})).assessmentSeriesSession
  }
  const today = await session()
  expect(today).toMatchObject({is_today: true, occurrence: null, grades: [], turn_size: 5})
  type Row = {student_user_id: string; in_turn: boolean; total_marked_count: number}
  const turn = today.roster.filter(({in_turn}: Row) => in_turn)
  expect(turn.map(({total_marked_count}: Row) => total_marked_count)).toEqual([0, 0, 0, 0, 0])

  const grades = turn.map(({student_user_id}: Row) => ({student_user_id, numeric_score: 7}))
  await teacher.ask(save, {input: {series_session: {...where, date: today.date}, grades}})
  const marked = await session()
  expect(marked.occurrence).not.toBeNull()
  // The same students stay in their turn while they are being marked.
  expect(marked.roster.filter(({in_turn}: Row) => in_turn)).toHaveLength(5)
  expect(marked.roster.filter(({in_turn}: Row) => in_turn)).toEqual(
    turn.map((row: Row) => ({...row, total_marked_count: 1})),
  )
})

test('a teacher sees what others mark in their section, and changes none of it', async () => {
  const {markReport} = await teacher.ask(
    'query ($input: MarkReportInput!) {markReport(input: $input) {term {id} subjects {id}}}',
    {input: {section_id: place.section_id}},
  )
  const subject_id = markReport.subjects.find(({id}: {id: string}) => id !== place.subject_id).id
  const {assessmentList, assessmentCategoryList} = await teacher.ask(
    `query ($input: AssessmentListInput!) {
      assessmentList(input: $input) {items {id graded_count}}
      assessmentCategoryList(input: {}) {items {id}}
    }`,
    {input: {filter: {subject_id}}},
  )
  const [{id, graded_count}] = assessmentList.items
  expect(graded_count).toBeGreaterThan(0)

  const rename = 'mutation ($input: AssessmentUpdateInput!) {assessmentUpdate(input: $input) {id}}'
  await expect(teacher.ask(rename, {input: {id, name: 'x'}})).rejects.toThrow('FORBIDDEN')
  const add = 'mutation ($input: AssessmentCreateInput!) {assessmentCreate(input: $input) {id}}'
  const assessment = {
    name: 'x',
    subject_id,
    term_id: markReport.term.id,
    assessment_category_id: assessmentCategoryList.items[0].id,
    weight_percent: 10,
  }
  await expect(teacher.ask(add, {input: assessment})).rejects.toThrow('FORBIDDEN')
  await teacher.ask(add, {input: {...assessment, subject_id: place.subject_id}})
})

test('what colleagues have marked counts as it did, whatever a teacher of another section changes', async () => {
  const list =
    'query ($input: AssessmentListInput!) {assessmentList(input: $input) {items {id max_score weight_percent}}}'
  const {assessmentList} = await teacher.ask(list, {input: {filter: {subject_id: place.subject_id}}})
  const {id, max_score, weight_percent} = assessmentList.items[0]
  const change = (client: TestClient, input: object) =>
    client.ask('mutation ($input: AssessmentUpdateInput!) {assessmentUpdate(input: $input) {id}}', {
      input: {id, ...input},
    })
  await expect(change(teacher, {max_score: 2 * max_score})).rejects.toThrow('CONFLICT')
  await expect(change(teacher, {weight_percent: 0})).rejects.toThrow('CONFLICT')
  await change(teacher, {max_score, weight_percent, name: 'المذاكرة الثانية'})
  await change(await TestClient.signIn(server, '0911000001'), {max_score: 2 * max_score})
})
