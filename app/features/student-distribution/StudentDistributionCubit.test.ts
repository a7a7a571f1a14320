/*
 * Checks how StudentDistributionCubit and the functions of tripMemberships keep students, trips
 * and the focused trip in step with a server that answers late, refuses or loses its answer. Each
 * test of the cubit builds a fresh one over a fake server through distribution(), which also loads
 * the trips and the first students. The tests then change the fake server between calls and
 * compare what the state shows with what was sent. The table of cases needs no cubit and works on
 * the trip index alone.
 */
import {beforeEach, expect, test, vi} from 'vitest'
import {
  isOverCapacity,
  StudentDistributionCubit,
} from '#/features/student-distribution/StudentDistributionCubit'
import {
  displacedTemplateIds,
  distributionStudent,
  lostRideHome,
  membershipsOfStudent,
  tripIndexOf,
} from '#/features/student-distribution/tripMemberships'
import type {SchoolSettingsRepository} from '#/school/school-settings/SchoolSettingsRepository'
import type {StudentMapPinFields} from '#/school/students/fragments.generated'
import type {BusRepository} from '#/school/transport/BusRepository'
import type {BusOverviewRow} from '#/school/transport/busOverviewRows'
import {StateHolder} from '#/state/StateHolder'

const told = vi.fn()
// The handler belongs to the class and not to one holder, so it is set here for all the holders
// that the tests build.
beforeEach(() => {
  StateHolder.onChangeFailed = told
})

/** A bus with a ride to school, and one home that belongs to it unless it is single. */
const trip = (name: string, isSingle = false, capacity = 30) => {
  // The two rides name each other as their pair, and the ride to school comes first, so
  // templates[0] is the "-go" one that the cubit sends to the server.
  const go = {id: `${name}-go`, name, direction: 'GO_TO_SCHOOL', paired_template_id: `${name}-back`}
  const back = {id: `${name}-back`, name, direction: 'RETURN_FROM_SCHOOL', paired_template_id: `${name}-go`}
  const templates = isSingle ? [{...go, paired_template_id: null}] : [go, back]
  return {bus: {id: name, name, capacity}, templates} as unknown as BusOverviewRow
}
/**
 * south has a single seat, so a second rider is enough to put it over its capacity. morning has
 * only the ride to school.
 */
const [north, south, morning] = [trip('north'), trip('south', false, 1), trip('morning', true)]
const trips = tripIndexOf([north!, south!, morning!])

/**
 * Each template id becomes a place of its own: "north-go" on omar gives the bus "north" and the
 * place "omar on north-go". That differs from the "place" which the fake server hands out, so a
 * test can tell an old place from a new one.
 */
const pin = (user_id: string, ...templateIds: readonly string[]) =>
  ({
    user_id,
    home_latitude: 33.5,
    home_longitude: 36.3,
    bus_students: templateIds.map(template_id => ({
      id: `${user_id} on ${template_id}`,
      bus_id: template_id.split('-')[0],
      template_memberships: [{template_id}],
    })),
  }) as unknown as StudentMapPinFields

/**
 * The fake server ignores the bounds. The region matters because the cubit remembers it and loads
 * it again after a failed change.
 */
const region = {north: 34, south: 33, east: 37, west: 36}

async function distribution(students: readonly StudentMapPinFields[]) {
  // The methods read server.students at each call, and the cubit calls them on this same object,
  // so a test can swap the list or a method halfway.
  const server = {
    students,
    // Builds new objects on each call, so the cubit's rows are never the very objects north, south
    // and morning.
    listBusesWithTrips: async () =>
      [north, south, morning].map(row => ({...row!.bus, trip_templates: row!.templates})),
    listMissingLocationStudents: async () => ({total: 0, items: []}),
    fetchDistributionPage: vi.fn(async () => ({items: server.students, total: server.students.length})),
    // omar is the only rider of whichever trip is asked for, until a test replaces this.
    listTemplateStudents: async () => [{student_user_id: 'omar'}],
    assignStudentToTemplate: vi.fn(async () => ({id: 'place'})),
    removeStudentFromTemplate: vi.fn(async () => ({id: 'place'})),
  }
  const settings = {fetchSchoolSettings: async () => ({latitude: 33.5, longitude: 36.3})}
  const map = new StudentDistributionCubit(
    server as unknown as BusRepository,
    settings as unknown as SchoolSettingsRepository,
  )
  // start() sets off the trips without waiting for them, so the next line does the waiting.
  // loadForBounds comes last and fills in the students whom rider() looks up.
  await map.start()
  await map.ensureTripRowsLoaded()
  await map.loadForBounds(region)
  const rider = (id: string) => map.state.students.get(id)!
  const tripsOf = (id: string) => [...rider(id).tripTemplateIds]
  // Reads the focus at the moment of the call, so focusTrip has to come first.
  const toggle = (id: string) => map.toggleTrip(rider(id), map.state.focus!)
  return {map, server, rider, tripsOf, toggle}
}

// The columns are the title, the student's own rides, the trip he is put on, the rides he loses by
// it, and the ride home that he would be left without.
test.each([
  ['a trip both ways takes both', ['north-go', 'north-back'], south, ['north-go', 'north-back'], undefined],
  [
    'a single ride takes what goes the same way, and its ride home',
    ['north-go', 'north-back'],
    morning,
    ['north-go', 'north-back'],
    'north — north',
  ],
  ['a single ride leaves the way home of another trip', ['south-back'], morning, [], undefined],
  ['the trip itself loses nobody', ['north-go'], north, [], undefined],
])('%s', (_, own, target, displaced, lost) => {
  const student = distributionStudent(pin('omar', ...own))
  expect([...displacedTemplateIds(student, target!, trips)]).toEqual(displaced)
  expect(lostRideHome(student, target!, trips)).toBe(lost)
})

test('a move shows at once, also when an older answer comes after it', async () => {
  const {map, server, rider, tripsOf} = await distribution([pin('omar', 'north-go', 'north-back')])
  let answer = (_: unknown) => {}
  // Only the next load is held back, so this must stand before loadForBounds. Later loads answer
  // at once again.
  server.fetchDistributionPage.mockReturnValueOnce(
    new Promise(resolve => (answer = resolve as typeof answer)),
  )
  const older = map.loadForBounds(region)
  const moving = map.assignToTrip(rider('omar'), south!)
  // Checked before anything is awaited: the new trips have to be in the state while the server is
  // still being asked.
  expect(tripsOf('omar')).toEqual(['south-go', 'south-back'])
  await moving
  // This answer still has omar on north. The cubit has marked him as changed since that load
  // began, and so skips him when it merges the page.
  answer({items: server.students, total: 1})
  await older
  expect(tripsOf('omar')).toEqual(['south-go', 'south-back'])
  const [membership] = membershipsOfStudent(map.state.students.get('omar')!, map.state.trips)
  expect(membership).toMatchObject({busStudentId: 'place', primaryTemplateId: 'south-go'})
})

test('the trip that is worked on counts who comes and goes; a refused change is taken back', async () => {
  const {map, server, rider, tripsOf, toggle} = await distribution([pin('omar', 'south-go'), pin('rim')])
  // The picker loads the same trip as another object.
  await map.focusTrip(trip('south', false, 1))
  // One rider on one seat is full but not over; rim makes it two.
  expect(isOverCapacity(map.state.focus)).toBe(false)
  await toggle('rim')
  expect([...map.state.focus!.members!]).toEqual(['omar', 'rim'])
  expect(isOverCapacity(map.state.focus)).toBe(true)

  // A refused change makes the cubit load the riders again. The list must name rim by then, or
  // that answer would drop him from the members.
  server.listTemplateStudents = async () => [{student_user_id: 'omar'}, {student_user_id: 'rim'}]
  server.removeStudentFromTemplate.mockRejectedValueOnce(new Error('refused'))
  await expect(toggle('omar')).rejects.toThrow('refused')
  expect(map.state.focus!.members).toContain('omar')
  expect(tripsOf('omar')).toEqual(['south-go'])
  expect(told).toHaveBeenCalled()

  // north goes to school as south does, so it displaces south-go, the focused trip, and omar no
  // longer counts there.
  await map.assignToTrip(rider('omar'), north!)
  expect([...map.state.focus!.members!]).toEqual(['rim'])
})

test('whoever has joined the trip that is worked on counts there, also when the answer was lost', async () => {
  const {map, server, toggle} = await distribution([pin('rim')])
  await map.focusTrip(south!)
  // The server keeps the change and then fails, as when a connection breaks after the request has
  // arrived.
  server.assignStudentToTemplate.mockImplementationOnce(async () => {
    server.listTemplateStudents = async () => [{student_user_id: 'omar'}, {student_user_id: 'rim'}]
    throw new Error('no answer')
  })
  await expect(toggle('rim')).rejects.toThrow('no answer')
  // The members are first set back to omar alone. The new list is loaded without the caller
  // waiting for it, hence the polling.
  await vi.waitFor(() => expect([...map.state.focus!.members!]).toEqual(['omar', 'rim']))
})

test('a student is taken off a trip that was added meanwhile, and by the place that he has got on it', async () => {
  const {map, server} = await distribution([pin('rim')])
  const west = trip('west')
  server.listBusesWithTrips = async () => [{...west.bus, trip_templates: west.templates}]
  const moving = map.assignToTrip(map.state.students.get('rim')!, west)
  // Read while the assignment is on its way, so this rim has the ids of west but not yet the place
  // "place". Those unknown ids make ensureTripRowsLoaded ask for the trips again.
  const rim = map.state.students.get('rim')!
  await map.ensureTripRowsLoaded([rim])
  const memberships = membershipsOfStudent(rim, map.state.trips)
  expect(memberships).toHaveLength(1)
  await moving
  // The memberships were made before the answer. The cubit therefore looks up the place in its
  // present student first, and finds "place" there.
  await map.removeMemberships(rim, memberships)
  expect(server.removeStudentFromTemplate).toHaveBeenCalledWith('west-go', 'place')
})

test('whoever was tapped is moved also when a search has taken everybody off the map since', async () => {
  const {map, server, rider} = await distribution([pin('omar', 'north-go', 'north-back')])
  const omar = rider('omar')
  server.students = []
  await map.applyFilters({search: 'rim'}, undefined)
  await map.assignToTrip(omar, south!)
  expect(server.assignStudentToTemplate).toHaveBeenCalledWith('south-go', 'omar', expect.anything())
  // The change reached the server, but it must not put omar back on a map whose search excludes
  // him.
  expect(map.state.students.size).toBe(0)
  await map.removeMemberships(omar, membershipsOfStudent(omar, map.state.trips))
  expect(server.removeStudentFromTemplate).toHaveBeenCalledWith('north-go', 'omar on north-go')
})

test('the trips are asked for once, however often somebody taps while they are on their way', async () => {
  const {map, server, rider} = await distribution([pin('omar', 'north-go')])
  const listBusesWithTrips = vi.fn(server.listBusesWithTrips)
  const slow = new StudentDistributionCubit(
    {...server, listBusesWithTrips} as unknown as BusRepository,
    {fetchSchoolSettings: async () => ({})} as unknown as SchoolSettingsRepository,
  )
  // Not awaited, so the trips are still loading when both calls below come in; they have to join
  // that load instead of starting their own.
  void slow.start()
  await Promise.all([slow.ensureTripRowsLoaded([rider('omar')]), slow.ensureTripRowsLoaded()])
  expect(slow.has('trips')).toBe(true)
  expect(listBusesWithTrips).toHaveBeenCalledTimes(1)
  map.close()
})

test('a filter finds its students wherever they live, and applies before the map has a region', async () => {
  const {map, server} = await distribution([pin('omar'), pin('rim')])
  server.students = [pin('rim')]
  await map.applyFilters({search: 'rim'}, undefined)
  expect([...map.state.students.keys()]).toEqual(['rim'])
  // The missing bounds make the search cover all homes. As a home was found, no load of a region
  // follows, and this stays the last call.
  expect(server.fetchDistributionPage).toHaveBeenLastCalledWith({search: 'rim'}, 0, 100, undefined)
  // The school has the same coordinates as the home, so a second equal point would show that it
  // had been added.
  expect(map.state.fitPoints).toEqual([{latitude: 33.5, longitude: 36.3}])
})
