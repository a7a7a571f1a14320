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

const enroll = (input: object) =>
  owner.ask(
    `mutation ($input: StudentEnrollInput!) {studentEnroll(input: $input) {
      student {id user_id student_number father_first_name section {id} custom_fields {value}}
      parents {id relationship is_primary parent {id}} tuition_plan {id}}}`,
    {input},
  )

const countPeople = async () => {
  const {students, parents} = await owner.ask(
    '{students: studentList(input: {}) {total} parents: schoolUserList(input: {filter: {role: PARENT}}) {total}}',
  )
  return [students.total, parents.total]
}

test('a student is enrolled with all that belongs to it, or not at all', async () => {
  const {academicYearList} = await owner.ask('{academicYearList(input: {}) {items {id is_current}}}')
  const {id: year} = academicYearList.items.find(({is_current}: {is_current: boolean}) => is_current)
  const {sectionList, studentCustomFieldList, schoolUserList} = await owner.ask(
    `query ($year: ID!) {sectionList(input: {limit: 1, filter: {academic_year_id: $year}}) {items {id}}
      studentCustomFieldList {id}
      schoolUserList(input: {filter: {role: PARENT, search: "0911000006"}}) {items {id}}}`,
    {year},
  )
  const father = {parent_user_id: schoolUserList.items[0].id, relationship: 'Father', is_primary: true}
  const mother = {first_name: 'هدى', last_name: 'سلوم', phone: '٠٩٣٣ ١١٢ ٢٣٣', relationship: 'Mother'}
  const student = {
    first_name: 'نور',
    last_name: 'العلي',
    section_id: sectionList.items[0].id,
    custom_fields: [{field_id: studentCustomFieldList[0].id, value: 'حماة'}],
  }
  const before = await countPeople()
  const refused = {...student, parents: [mother, {...father, parent_user_id: undefined, phone: '12'}]}
  await expect(enroll(refused)).rejects.toThrow('VALIDATION_ERROR')
  const samePhone = {first_name: 'سامر', last_name: 'العلي', phone: '+963 933 112233', relationship: 'Father'}
  await expect(enroll({...student, parents: [mother, samePhone]})).rejects.toThrow('Both parents')
  expect(await countPeople()).toEqual(before)

  const {studentEnroll} = await enroll({...student, parents: [father, mother]})
  expect(studentEnroll).toMatchObject({
    student: {father_first_name: 'مازن', section: {id: student.section_id}, custom_fields: [{value: 'حماة'}]},
    parents: [{is_primary: true}, {is_primary: false}],
    tuition_plan: expect.anything(),
  })
  expect(await countPeople()).toEqual([before[0] + 1, before[1] + 1])

  const link = 'mutation ($input: ParentStudentAssignInput!) {parentStudentAssign(input: $input) {id}}'
  const {user_id: student_user_id} = studentEnroll.student
  const secondFather = {
    parent_user_id: studentEnroll.parents[1].parent.id,
    student_user_id,
    relationship: 'Father',
  }
  await expect(owner.ask(link, {input: secondFather})).rejects.toThrow()
})

test('teachers find and open the students of their own sections, and nobody else’s', async () => {
  const teacher = await TestClient.signIn(server, '0911000003')
  const all = '{studentList(input: {limit: 500}) {items {id user_id section_id} total}}'
  const [{studentList: own}, {studentList: everybody}] = await Promise.all([teacher.ask(all), owner.ask(all)])
  expect(own.total).toBeGreaterThan(0)
  expect(new Set(own.items.map((student: {section_id: string}) => student.section_id)).size).toBe(2)

  const ownIds = new Set(own.items.map(({id}: {id: string}) => id))
  const stranger = everybody.items.find(({id}: {id: string}) => !ownIds.has(id))
  const ways = [
    ['query ($id: ID!) {studentGet(id: $id) {id}}', stranger.id],
    ['query ($id: ID!) {schoolUserGet(id: $id) {student_profile {id}}}', stranger.user_id],
    [
      'query ($id: ID!) {parentStudentList(input: {filter: {student_user_id: $id}}) {total}}',
      stranger.user_id,
    ],
  ] as const
  for (const [query, id] of ways) await expect(teacher.ask(query, {id})).rejects.toThrow('NOT_FOUND')

  // Lists about several students do not name students of other sections either.
  const {parentStudentList} = await owner.ask(
    'query ($id: ID!) {parentStudentList(input: {filter: {student_user_id: $id}}) {items {parent_user_id}}}',
    {id: stranger.user_id},
  )
  const {children, enrolled} = await teacher.ask(
    `query ($id: ID!) {
      children: parentStudentListByParent(input: {filter: {parent_user_id: $id}}) {items {student_user_id}}
      enrolled: studentEnrollmentList(input: {limit: 5000}) {items {student_user_id}}}`,
    {id: parentStudentList.items[0].parent_user_id},
  )
  const ownUsers = new Set(own.items.map(({user_id}: {user_id: string}) => user_id))
  const met = [...children.items, ...enrolled.items].map(({student_user_id}) => student_user_id)
  expect(met.filter(id => !ownUsers.has(id))).toEqual([])
})

test('the owner keeps all rights, whatever role the staff give', async () => {
  const {userMine, roleList} = await owner.ask('{userMine {id} roleList(input: {}) {items {id is_system}}}')
  const other = await TestClient.signIn(server, '0911000002')
  const input = {
    user_id: userMine.id,
    role_id: roleList.items.find((role: {is_system: boolean}) => !role.is_system).id,
  }
  await other.ask('mutation ($input: UserRoleAssignInput!) {userRoleAssign(input: $input) {id}}', {input})
  expect((await owner.ask('{roleList(input: {}) {total}}')).roleList.total).toBeGreaterThan(0)
})
