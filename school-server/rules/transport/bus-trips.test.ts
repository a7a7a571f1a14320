/*
 * Takes a bus through two whole trips, one in each direction, against a school server that is
 * started once for both tests. Requests go through signed-in clients, while `server.control` plays
 * the parent and moves the clock. The tests share the server's records and its clock, so their
 * order matters: both use the first bus in the driver's list, and a bus can have one active trip
 * at a time. The first test therefore has to end its trip before the second can begin. Within a
 * test, each step builds on the events that the steps before it recorded.
 */
import {afterAll, beforeAll, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer
let driver: TestClient

beforeAll(async () => {
  server = await startSchoolServer()
  driver = await TestClient.signIn(server, '0911000004')
})
afterAll(() => server.close())

const start = 'mutation ($input: BusTripStartInput!) {busTripStart(input: $input) {id}}'
const end = 'mutation ($id: ID!) {busTripEnd(id: $id) {status}}'
const batch = `mutation ($input: BusLocationBatchSubmitInput!) {
  busLocationBatchSubmit(input: $input) {accepted stored_count trip_status}
}`
const manifest = `query ($id: ID!) {busTripManifest(trip_id: $id) {
  status stop_order eta_seconds bus_student {id student_user_id student_profile {home_latitude home_longitude}}
}}`

/**
 * Looks at the first bus in the list only. For a driver that list holds just the buses of the own
 * crew.
 */
async function ridesOf(client: TestClient) {
  const {busList} = await client.ask('{busList {items {trip_templates {id direction}}}}')
  return busList.items[0].trip_templates as {id: string; direction: string}[]
}

async function begin(direction: string): Promise<string> {
  const ride = (await ridesOf(driver)).find(one => one.direction === direction)
  return (await driver.ask(start, {input: {template_id: ride!.id}})).busTripStart.id
}

const studentsOf = async (id: string) => (await driver.ask(manifest, {id})).busTripManifest

/**
 * The names of the mutation and its input type are written into the query text, because GraphQL
 * variables can carry values only.
 */
const act = (name: string, type: string, input: object) =>
  driver.ask(`mutation ($input: ${type}!) {${name}(input: $input) {event_type}}`, {input})

test('a trip to school: positions, parents, children, and its end', async () => {
  const trip_id = await begin('GO_TO_SCHOOL')
  const template_id = (await ridesOf(driver))[0]!.id
  // The refusal depends on the bus, not on the ride: while a trip is active, starting any ride of
  // that bus gives this error.
  await expect(driver.ask(start, {input: {template_id}})).rejects.toThrow('TRIP_ALREADY_ACTIVE')

  const [first, second, third, fourth] = await studentsOf(trip_id)
  // The trip was started without a place, so there is nothing yet to measure an arrival time from.
  expect(first).toMatchObject({status: 'NOT_NOTIFIED', stop_order: 1, eta_seconds: null})
  // The bus is put exactly at the first student's home. The distance is then 0, which gives an ETA
  // of 0 seconds and sets off the notice that the bus is near.
  const {home_latitude: latitude, home_longitude: longitude} = first.bus_student.student_profile
  const point = {client_point_id: 'one', latitude, longitude, speed: 5, recorded_at: new Date().toISOString()}
  // Both points have the same time and place and differ only in `client_point_id`, which is what
  // tells a new point from a repeated one. Hence 2 are stored at first, and 0 when the same batch
  // is sent again.
  const sent = {input: {trip_id, points: [point, {...point, client_point_id: 'two'}]}}
  const receipt = {accepted: true, trip_status: 'ACTIVE'}
  expect((await driver.ask(batch, sent)).busLocationBatchSubmit).toEqual({...receipt, stored_count: 2})
  expect((await driver.ask(batch, sent)).busLocationBatchSubmit).toEqual({...receipt, stored_count: 0})
  expect((await studentsOf(trip_id))[0]).toMatchObject({status: 'NOTIFIED', eta_seconds: 0})

  const on = ({bus_student}: typeof first) => ({trip_id, student_user_id: bus_student.student_user_id})
  await server.control('answerBusAsParent', {...on(first), answer: 'SEEN'})
  await server.control('answerBusAsParent', {...on(second), answer: 'READY'})
  await act('busStudentEventRecord', 'BusStudentEventRecordInput', {...on(third), event_type: 'BOARDED'})
  await act('busStudentNotComingSet', 'BusStudentNotComingInput', on(fourth))
  // Statuses are read by position in the manifest, so the positions shift when a student leaves
  // the list.
  const statuses = async () => (await studentsOf(trip_id)).slice(0, 4).map(({status}: typeof first) => status)
  expect(await statuses()).toEqual(['NOTIFIED_SEEN', 'READY', 'IN_BUS', 'NOT_COMING'])
  await act('busStudentNotComingCancel', 'BusStudentNotComingInput', on(fourth))
  await act('busStudentAtStopRecord', 'BusStudentAtStopInput', on(first))
  await act('busStudentNoShowRecord', 'BusStudentNoShowInput', on(second))
  expect((await statuses()).slice(0, 3)).toEqual(['BUS_AT_STOP', 'NO_SHOW', 'IN_BUS'])

  // The office takes two students off the trip, of whom one is on the bus already.
  const office = await TestClient.signIn(server, '0911000001')
  // The second student has no BOARDED event and drops out of the manifest. The third has one and
  // stays, moving up from the third position to the second.
  for (const {bus_student} of [second, third]) {
    await office.ask(
      'mutation ($input: BusTemplateStudentRemoveInput!) {busTemplateStudentRemove(input: $input) {id}}',
      {input: {template_id, bus_student_id: bus_student.id}},
    )
  }
  expect((await statuses()).slice(0, 2)).toEqual(['BUS_AT_STOP', 'IN_BUS'])
  // The driver's phone has a network again, and reports that the other student had got on too.
  await act('busStudentEventRecord', 'BusStudentEventRecordInput', {...on(second), event_type: 'BOARDED'})
  // The BOARDED event brings the second student back at the old stop order, and as the later event
  // it replaces NO_SHOW.
  expect((await statuses()).slice(0, 3)).toEqual(['BUS_AT_STOP', 'IN_BUS', 'IN_BUS'])

  // Speeds are in metres a second: 25 is 90 km/h and 30 is 108 km/h. The two points lie about 30
  // seconds apart, so they make one stretch that lasts, and its highest speed is the one in the
  // notice.
  const soon = new Date(Date.now() + 30_000).toISOString()
  const fast = [
    {...point, client_point_id: 'fast', speed: 25},
    {...point, client_point_id: 'faster', speed: 30, recorded_at: soon},
  ]
  await driver.ask(batch, {input: {trip_id, points: fast}})
  // Submitting points does not report speeding; `asTimePasses` does, and for active trips only. So
  // time has to pass before the trip is ended.
  await server.control('moveClock', {seconds: 1})

  await driver.ask(end, {id: trip_id})
  // No ALIGHTED event was recorded: the end of a trip to school counts everyone still on the bus
  // as arrived.
  expect((await statuses())[1]).toBe('ARRIVED')
  const {schoolNotificationList} = await office.ask(
    '{schoolNotificationList(input: {limit: 50}) {items {notification {title_en entity_id}}}}',
  )
  const told = schoolNotificationList.items.map(
    ({notification}: {notification: {title_en: string; entity_id: string}}) => notification,
  )
  // An array given to `toMatchObject` must match in length too, so this also proves that the
  // stretch was reported once. The newest notice comes first.
  expect(told.filter(({entity_id}: {entity_id: string}) => entity_id === trip_id)).toMatchObject([
    {title_en: expect.stringMatching(/has ended$/)},
    {title_en: expect.stringMatching(/^Speeding \(108 km\/h\)/)},
  ])
  // The point has a new id, so it is turned down because the trip is over and not as a repeat. The
  // answer is an ordinary result, not an error.
  const late = {input: {trip_id, points: [{...point, client_point_id: 'three'}]}}
  expect((await driver.ask(batch, late)).busLocationBatchSubmit).toMatchObject({
    accepted: false,
    trip_status: 'ENDED',
  })
})

test('on the way home a card gets its child on the bus, and much later off it', async () => {
  const trip_id = await begin('RETURN_FROM_SCHOOL')
  const owner = await TestClient.signIn(server, '0911000001')
  const riders = (await studentsOf(trip_id)).map(({bus_student}: {bus_student: object}) => bus_student)
  const cards = `query ($input: StudentCredentialListInput!) {studentCredentialList(input: $input) {items {value}}}`
  let value = ''
  for (const {student_user_id} of riders) {
    const input = {student_user_id, is_active: true}
    // Once a card is found, `||=` no longer evaluates its right side, so no further riders are
    // asked about.
    value ||= (await owner.ask(cards, {input})).studentCredentialList.items[0]?.value ?? ''
  }
  const scan = async (card = value) => {
    const input = {trip_id, kind: 'NFC_UID', value: card}
    const query =
      'mutation ($input: BusStudentScanInput!) {busStudentScanRecord(input: $input) {outcome event_type}}'
    const {outcome, event_type} = (await driver.ask(query, {input})).busStudentScanRecord
    return event_type ?? outcome
  }
  // The awaits in the array run one after the other, so the second scan follows the first at once
  // and counts as a repeat.
  expect([await scan(), await scan()]).toEqual(['BOARDED', 'ALREADY_RECORDED'])
  // The student was marked as a no-show, and comes after all.
  const {student_user_id} = (await studentsOf(trip_id)).find(
    ({status}: {status: string}) => status === 'IN_BUS',
  ).bus_student
  await act('busStudentNoShowRecord', 'BusStudentNoShowInput', {trip_id, student_user_id})
  // Ten minutes set the next scan apart from the last one. Both moves together make 1200 seconds,
  // far below the 14400 without a position after which the service would end the trip itself.
  await server.control('moveClock', {seconds: 600})
  expect([await scan(), await scan()]).toEqual(['BOARDED', 'ALREADY_RECORDED'])
  await server.control('moveClock', {seconds: 600})
  expect([await scan(), await scan()]).toEqual(['ALIGHTED', 'ALREADY_RECORDED'])
  expect([await scan('0400'), await scan('card')]).toEqual(['UNKNOWN_CREDENTIAL', 'INVALID_VALUE'])
  await driver.ask(end, {id: trip_id})
})
