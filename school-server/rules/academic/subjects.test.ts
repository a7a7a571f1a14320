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

const update = `mutation ($input: SubjectUpdateInput!) {
  subjectUpdate(input: $input) {is_whole_year terms {id} schedule_slots_count}
}`

test('a subject leaves a term with its lessons only when that is wanted', async () => {
  const {subjectList} = await owner.ask(
    '{subjectList(input: {limit: 100}) {items {id name grade_id term_ids is_whole_year schedule_slots_count}}}',
  )
  // Sports: there are lessons, but no exams.
  const subject = subjectList.items.findLast((candidate: {is_whole_year: boolean}) => candidate.is_whole_year)
  const input = {id: subject.id, term_ids: subject.term_ids.slice(0, 1)}
  await expect(owner.ask(update, {input})).rejects.toThrow('VALIDATION_ERROR SUBJECT_TERM_HAS_SCHEDULE')

  const {subjectUpdate} = await owner.ask(update, {input: {...input, remove_schedule_slots: true}})
  expect(subjectUpdate).toEqual({
    is_whole_year: false,
    terms: [{id: subject.term_ids[0]}],
    schedule_slots_count: subject.schedule_slots_count / 2,
  })

  const create = 'mutation ($input: SubjectCreateInput!) {subjectCreate(input: $input) {id}}'
  const namesake = {name: subject.name, grade_id: subject.grade_id, grading_method: 'NUMERIC'}
  await expect(owner.ask(create, {input: {...namesake, whole_year: true}})).rejects.toThrow(
    'SUBJECT_TERMS_CONFLICT',
  )
  await owner.ask(create, {input: {...namesake, term_ids: subject.term_ids.slice(1)}})
})

test('a student without a class is taught what was chosen alone, which whoever may see the student sees and nobody deletes', async () => {
  const {studentEnroll} = await owner.ask(`mutation {
    studentEnroll(input: {first_name: "نور", last_name: "العلي", parents: []}) {student {user_id}}
  }`)
  const {subjectCreate} = await owner.ask(`mutation {
    subjectCreate(input: {name: "الرسم", grading_method: NUMERIC, whole_year: true}) {id}
  }`)
  const student_user_id = studentEnroll.student.user_id
  const subject_id = subjectCreate.id
  const ask = `query ($of: ID) {subjectList(input: {filter: {student_user_id: $of}, limit: 50}) {items {id}}}`
  const taughtTo = async (client: TestClient) =>
    (await client.ask(ask, {of: student_user_id})).subjectList.items
  expect(await taughtTo(owner)).toEqual([])
  await owner.ask(
    'mutation ($input: StudentEnrollmentCreateInput!) {studentEnrollmentCreate(input: $input) {id}}',
    {
      input: {student_user_id, subject_id},
    },
  )
  expect(await taughtTo(await TestClient.signIn(server, '0911000011'))).toEqual([{id: subject_id}])
  await expect(taughtTo(await TestClient.signIn(server, '0911000003'))).rejects.toThrow('NOT_FOUND')
  const remove = owner.ask('mutation ($id: ID!) {subjectDelete(id: $id) {id}}', {id: subject_id})
  await expect(remove).rejects.toThrow('Students are enrolled')
})
