import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer
let owner: TestClient
let student: {readonly id: string; readonly user_id: string}

beforeEach(async () => {
  server = await startSchoolServer()
  owner = await TestClient.signIn(server, '0911000001')
  const {studentList} = await owner.ask('{studentList(input: {limit: 1}) {items {id user_id}}}')
  student = studentList.items[0]
})
afterEach(() => server.close())

const propose = (values: object, parent?: {readonly parent_user_id: string}) =>
  server.control('proposeAsParent', {student_user_id: student.user_id, values, ...parent})

const review = (input: object) =>
  owner.ask(
    `mutation ($input: StudentUpdateRequestReviewInput!) {studentUpdateRequestReview(input: $input) {
      status changes {new_value}}}`,
    {input},
  )

const record = async () => {
  const {studentGet} = await owner.ask(
    `query ($id: ID!) {studentGet(id: $id) {
      address building nationality date_of_birth custom_fields {field_id value}}}`,
    {id: student.id},
  )
  return studentGet
}

test('an approved request changes the record as the office has corrected it, once', async () => {
  const {custom_fields} = await record()
  const {field_id} = custom_fields[0]
  const id = await propose({
    address: 'حمص',
    building: 'الغربي',
    nationality: 'أردنية',
    [`custom_field:${field_id}`]: 'حماة',
  })
  const amendments = [
    {field: 'address', value: 'حمص، الوعر'},
    {field: 'nationality'},
    {field: 'custom_field', custom_field_id: field_id, value: 'درعا'},
  ]
  await review({id, status: 'APPROVED', amendments})
  expect(await record()).toMatchObject({
    address: 'حمص، الوعر',
    building: 'الغربي',
    nationality: null,
    custom_fields: [{field_id, value: 'درعا'}],
  })
  await expect(review({id, status: 'REJECTED'})).rejects.toThrow('CONFLICT')
})

test('what is rejected, overtaken or wrong leaves the record as it was', async () => {
  const before = await record()
  const rejected = await propose({address: 'حلب'})
  await review({id: rejected, status: 'REJECTED', review_notes: 'أرفقوا عقد الإيجار'})
  const overtaken = await propose({address: 'إدلب'})
  const wrong = await propose({address: 'اللاذقية', date_of_birth: 'أمس'})
  await expect(review({id: overtaken, status: 'APPROVED'})).rejects.toThrow('CONFLICT')
  await expect(review({id: wrong, status: 'APPROVED'})).rejects.toThrow('VALIDATION_ERROR')
  expect(await record()).toEqual(before)
})

test('what one parent asks for stays when the other asks for something else', async () => {
  const {parentStudentList} = await owner.ask(
    `query ($id: ID!) {parentStudentList(input: {filter: {student_user_id: $id}}) {items {parent_user_id}}}`,
    {id: student.user_id},
  )
  const [one, other] = parentStudentList.items
  const first = await propose({address: 'حلب'}, one)
  const second = await propose({building: 'الشرقي'}, other)
  for (const id of [second, first]) await review({id, status: 'APPROVED'})
  expect(await record()).toMatchObject({address: 'حلب', building: 'الشرقي'})
})

test('a supervisor decides for the own grades alone, and a teacher for nobody', async () => {
  const list = '{studentUpdateRequestList(input: {limit: 200}) {total items {id student {grade {order}}}}}'
  const {studentUpdateRequestList: all} = await owner.ask(list)
  const {schoolUserList} = await owner.ask(
    '{schoolUserList(input: {filter: {role: SUPERVISOR}}) {items {auth {phone}}}}',
  )
  const supervisor = await TestClient.signInWithCode(server, schoolUserList.items.at(-1).auth.phone)
  const {studentUpdateRequestList: own} = await supervisor.ask(list)
  expect(own.total).toBeGreaterThan(0)
  expect(own.total).toBeLessThan(all.total)
  const teacher = await TestClient.signIn(server, '0911000003')
  await expect(teacher.ask(list)).rejects.toThrow('FORBIDDEN')
})
