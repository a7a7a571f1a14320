import {afterAll, beforeAll, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer

beforeAll(async () => {
  server = await startSchoolServer()
})
afterAll(() => server.close())

const buses = '{busList {items {id active_trip {id direction last_latitude}}}}'

test('a running bus is seen to move, arrive and set off on its way back', async () => {
  const owner = await TestClient.signIn(server, '0911000001')
  const goingBus = async () => {
    const {busList} = await owner.ask(buses)
    return busList.items.find(
      ({active_trip}: {active_trip?: {direction: string}}) => active_trip?.direction === 'GO_TO_SCHOOL',
    )
  }
  const {id, active_trip} = await goingBus()
  const stream = await owner.get(`/bus/${id}/stream`)
  const reader = stream.body!.pipeThrough(new TextDecoderStream()).getReader()
  let heard = ''
  const hear = async (type: string) => {
    while (!heard.includes(`{"type":"${type}"`)) heard += (await reader.read()).value
  }
  await hear('BUS_SNAPSHOT')
  await server.control('moveClock', {seconds: 60})
  await hear('BUS_LOCATION')
  expect((await goingBus()).active_trip.last_latitude).not.toBe(active_trip.last_latitude)
  await server.control('moveClock', {seconds: 2 * 60 * 60})
  await hear('BUS_TRIP_ENDED')
  await hear('BUS_TRIP_STARTED')
  await reader.cancel()
})

test('a driver sees his own bus, a teacher none', async () => {
  const driver = await TestClient.signIn(server, '0911000004')
  const {busList} = await driver.ask(buses)
  expect(busList.items).toHaveLength(1)
  const active = 'query ($id: ID!) {busTripActive(bus_id: $id) {id}}'
  expect(await driver.ask(active, {id: busList.items[0].id})).toEqual({busTripActive: null})
  await expect(driver.ask(active, {id: 'bus-2'})).rejects.toThrow('NOT_FOUND')
  expect((await driver.get('/bus/bus-2/stream')).status).toBe(404)

  const teacher = await TestClient.signIn(server, '0911000003')
  await expect(teacher.ask(buses)).rejects.toThrow('FORBIDDEN')
})

test('whoever moves to another bus leaves the one that goes the same way, and its way home', async () => {
  const owner = await TestClient.signIn(server, '0911000001')
  const places = async (id: string): Promise<readonly string[]> => {
    const {studentLocationList} = await owner.ask(
      `{studentLocationList(input: {limit: 500}) {items {
        user_id bus_students {id template_memberships {template_id}}}}}`,
    )
    const student = studentLocationList.items.find(({user_id}: {user_id: string}) => user_id === id)
    rider = student.bus_students[0]?.id
    return student.bus_students.flatMap(
      ({template_memberships}: {template_memberships: readonly {template_id: string}[]}) =>
        template_memberships.map(({template_id}) => template_id),
    )
  }
  let rider = ''
  const {busList} = await owner.ask('{busList {items {trip_templates {id} students {student_user_id}}}}')
  const [one, other] = busList.items
  const [go, back] = other.trip_templates
  const {student_user_id} = one.students[0]
  expect(await places(student_user_id)).toEqual(one.trip_templates.map(({id}: {id: string}) => id))

  await owner.ask(
    'mutation ($input: BusTemplateStudentAssignInput!) {busTemplateStudentAssign(input: $input) {id}}',
    {input: {template_id: go.id, student_user_id}},
  )
  expect(await places(student_user_id)).toEqual([go.id, back.id])

  const leave = (template_id: string) =>
    owner.ask(
      'mutation ($input: BusTemplateStudentRemoveInput!) {busTemplateStudentRemove(input: $input) {id}}',
      {input: {template_id, bus_student_id: rider}},
    )
  await leave(back.id)
  expect(await places(student_user_id)).toEqual([go.id])
  await leave(go.id)
  expect(await places(student_user_id)).toEqual([])
})

test('whoever leaves the school or the bus service is on no driver’s list', async () => {
  const owner = await TestClient.signIn(server, '0911000001')
  const {busList} = await owner.ask('{busList {items {trip_templates {id} students {student_user_id}}}}')
  const [{trip_templates, students}] = busList.items
  const [leaver, walker] = students.map((one: {student_user_id: string}) => one.student_user_id)
  const isRiding = async (student_user_id: string) => {
    const {busTemplateStudentList} = await owner.ask(
      'query ($ride: ID!) {busTemplateStudentList(template_id: $ride) {student_user_id}}',
      {ride: trip_templates[0].id},
    )
    return busTemplateStudentList.some(
      (one: {student_user_id: string}) => one.student_user_id === student_user_id,
    )
  }
  const end = async (student_user_id: string, mode: string) => {
    const {studentEnrollmentList} = await owner.ask(
      'query ($input: StudentEnrollmentListInput) {studentEnrollmentList(input: $input) {items {id grade_id}}}',
      {input: {filter: {student_user_id, mode}}},
    )
    const [enrollment] = studentEnrollmentList.items
    await owner.ask('mutation ($id: ID!) {studentEnrollmentRemove(id: $id) {id}}', {id: enrollment.id})
    return enrollment
  }
  expect([await isRiding(leaver), await isRiding(walker)]).toEqual([true, true])
  const {grade_id} = await end(leaver, 'GRADE')
  await end(walker, 'BUS')
  expect([await isRiding(leaver), await isRiding(walker)]).toEqual([false, false])

  // The student was only moved to another class, and has the place on the bus again.
  await owner.ask(
    'mutation ($input: StudentEnrollmentCreateInput!) {studentEnrollmentCreate(input: $input) {id}}',
    {input: {student_user_id: leaver, grade_id}},
  )
  expect(await isRiding(leaver)).toBe(true)
})

test('a driver who is taken off a bus brings home whom he has on board, and then knows it no more', async () => {
  const owner = await TestClient.signIn(server, '0911000001')
  const driver = await TestClient.signIn(server, '0911000004')
  const {busList} = await driver.ask('{busList {items {id trip_templates {id staff {user_id user {role}}}}}}')
  const [{id: template_id, staff}] = busList.items[0].trip_templates
  const {user_id} = staff.find(({user}: {user: {role: string}}) => user.role === 'DRIVER')
  const {busTripStart} = await driver.ask(
    'mutation ($id: ID!) {busTripStart(input: {template_id: $id}) {id}}',
    {id: template_id},
  )
  await owner.ask(
    'mutation ($input: BusTemplateStaffRemoveInput!) {busTemplateStaffRemove(input: $input) {id}}',
    {input: {template_id, user_id}},
  )
  await driver.ask('mutation ($id: ID!) {busTripEnd(id: $id) {id status}}', {id: busTripStart.id})
  expect((await driver.ask(buses)).busList.items).toEqual([])
})
