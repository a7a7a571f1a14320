import type {SchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'

interface Place {
  readonly id: string
  readonly section_id: string
  readonly grade_id: string
  readonly academic_year_id: string
}

/** The office moves a child to another section of its grade, while its teacher has the old list open. */
export async function moveToOtherSection(school: SchoolServer, name: string): Promise<void> {
  const office = await TestClient.signIn(school, '0911000001')
  const {studentList, sectionList} = await office.ask(`{
    studentList(input: {limit: 1000}) {items {user_id section_id user {first_name last_name}}}
    sectionList(input: {limit: 100}) {items {id grade_id academic_year_id}}
  }`)
  const child = studentList.items.find(
    ({user}: {user: {first_name: string; last_name: string}}) =>
      `${user.first_name} ${user.last_name}` === name,
  )
  const {studentEnrollmentList} = await office.ask(
    `query ($input: StudentEnrollmentListInput) {
      studentEnrollmentList(input: $input) {items {id section_id grade_id academic_year_id}}
    }`,
    {input: {filter: {student_user_id: child.user_id, mode: 'GRADE'}}},
  )
  const present: Place = studentEnrollmentList.items.find(
    ({section_id}: Place) => section_id === child.section_id,
  )
  const other = sectionList.items.find(
    ({id, grade_id, academic_year_id}: Place) =>
      id !== present.section_id &&
      grade_id === present.grade_id &&
      academic_year_id === present.academic_year_id,
  )
  await office.ask(
    'mutation ($input: StudentEnrollmentUpdateInput!) {studentEnrollmentUpdate(input: $input) {id}}',
    {input: {id: present.id, section_id: other.id}},
  )
}
