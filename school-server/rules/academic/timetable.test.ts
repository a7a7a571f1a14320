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

const fields = 'id section_id term_id subject_id day_of_week slot_number start_time end_time'
const lessonsOf = async (client: TestClient, section_id: string) => {
  const query = `query ($input: ScheduleSlotListInput!) {scheduleSlotList(input: $input) {items {${fields}}}}`
  const {scheduleSlotList} = await client.ask(query, {input: {filter: {section_id}}})
  return scheduleSlotList.items
}
const create = 'mutation ($input: ScheduleSlotCreateInput!) {scheduleSlotCreate(input: $input) {id}}'

test('a place in a section’s week takes one lesson, and only of a section that is the user’s', async () => {
  const {sectionList} = await owner.ask('{sectionList(input: {limit: 100}) {items {id grade {order}}}}')
  const {items} = sectionList
  const lastGrade = items.findLast(({grade}: {grade: {order: number}}) => grade.order === 12)
  const [{id, ...lesson}] = await lessonsOf(owner, lastGrade.id)
  await expect(owner.ask(create, {input: lesson})).rejects.toThrow('SLOT_TAKEN')
  const free = {...lesson, slot_number: 8, start_time: '14:10', end_time: '14:55'}

  // The sample school's first supervisor has the first four grades.
  const {schoolUserList} = await owner.ask(
    '{schoolUserList(input: {limit: 100, filter: {role: SUPERVISOR}}) {items {auth {phone}}}}',
  )
  const outcomes = await Promise.all(
    schoolUserList.items
      .filter(({auth}: {auth: {phone: string}}) => !auth.phone.startsWith('0911'))
      .map(async ({auth}: {auth: {phone: string}}) => {
        const supervisor = await TestClient.signInWithCode(server, auth.phone)
        return supervisor.ask(create, {input: free}).then(
          () => 'done',
          (error: Error) => error.message.split(' ')[0],
        )
      }),
  )
  expect(outcomes.sort()).toEqual(['FORBIDDEN', 'FORBIDDEN', 'done'])
  const teacher = await TestClient.signIn(server, '0911000003')
  expect(await lessonsOf(teacher, lastGrade.id)).toEqual([])
})
