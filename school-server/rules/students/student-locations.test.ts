import {afterAll, beforeAll, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer
let owner: TestClient

beforeAll(async () => {
  server = await startSchoolServer()
  owner = await TestClient.signIn(server, '0911000001')
})
afterAll(() => server.close())

const list = async (input: object, client = owner) => {
  const {studentLocationList} = await client.ask(
    `query ($input: StudentLocationListInput) {studentLocationList(input: $input) {total items {
      user_id home_latitude home_longitude parent_home_latitude parent_location_changed_at
      location_request_sent_today parent_app_active bus_students {home_latitude}}}}`,
    {input: {limit: 500, ...input}},
  )
  return studentLocationList
}

test('a decision takes the suggestion off the list and moves the stop as well', async () => {
  const waiting = {
    only_pending_review: true,
    filter: {bus_enrolled: true},
    order: {field: 'parent_location_changed_at', direction: 'DESC'},
  }
  const {items, total} = await list(waiting)
  expect(total).toBeGreaterThan(2)
  const times = items.map((item: {parent_location_changed_at: string}) => item.parent_location_changed_at)
  expect(times).toEqual([...times].sort().reverse())

  const {user_id: student_user_id} = items[0]
  const input = {student_user_id, home_latitude: 33.5, home_longitude: 36.3, review_outcome: 'APPROVED'}
  await owner.ask(
    'mutation ($input: StudentHomeLocationSetInput!) {studentHomeLocationSet(input: $input) {id}}',
    {input},
  )
  const left = await list(waiting)
  expect(left.total).toBe(total - 1)
  const {items: there} = await list({
    min_latitude: 33.4999,
    max_latitude: 33.5001,
    min_longitude: 36.2999,
    max_longitude: 36.3001,
  })
  expect(there).toMatchObject([{user_id: student_user_id, bus_students: [{home_latitude: 33.5}]}])
})

test('those who have no place on a trip yet are found', async () => {
  const {items} = await list({only_unassigned: true, filter: {bus_enrolled: true}})
  expect(items.length).toBeGreaterThan(10)
  expect(items.flatMap(({bus_students}: {bus_students: readonly object[]}) => bus_students)).toEqual([])
})

test('parents are asked for a location once a day, and a driver sees only those who ride with him', async () => {
  const {items} = await list({only_missing_location: true})
  const ids = items.map(({user_id}: {user_id: string}) => user_id)
  const ask = async () => {
    const {studentLocationRequestNotify} = await owner.ask(
      `mutation ($input: StudentLocationRequestNotifyInput!) {studentLocationRequestNotify(input: $input) {
        requested_student_user_ids requested_count skipped_count}}`,
      {input: {student_user_ids: ids}},
    )
    return studentLocationRequestNotify
  }
  const {requested_count, requested_student_user_ids} = await ask()
  expect(requested_count).toBeGreaterThan(0)
  expect(await ask()).toMatchObject({requested_count: 0, skipped_count: ids.length})
  const asked = (await list({only_missing_location: true})).items.filter(
    (item: {location_request_sent_today: boolean}) => item.location_request_sent_today,
  )
  expect(asked).toHaveLength(requested_student_user_ids.length)

  const driver = await TestClient.signIn(server, '0911000004')
  expect((await list({}, driver)).total).toBeLessThan((await list({})).total)
})
