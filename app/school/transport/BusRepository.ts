import type {BusTripEventType, LocationReviewOutcome} from '#/api/types.generated'
import type {MapBounds, MapPoint} from '#/platform/map/MapPoint'
import {
  studentHomeLocationSet,
  studentLocationList,
  studentLocationRequestNotify,
  studentLocationReviewList,
  studentMissingLocationList,
} from '#/school/students/operations.generated'
import * as operations from '#/school/transport/operations.generated'
import type {BusTripStory, LiveTripRecord} from '#/school/transport/records'
import {askWithoutName} from '#/session/askWithoutName'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'

export interface MissingLocationFilter {
  readonly grade_id?: string | undefined
  readonly section_id?: string | undefined
  readonly search?: string | undefined
}

export interface DistributionFilter extends MissingLocationFilter {
  /** Only students who are on no trip. */
  readonly onlyUnassigned?: boolean
}

/** Where the bus stood when its trip began. */
export interface StartFix extends MapPoint {
  /** In metres. */
  readonly accuracy?: number | undefined
  readonly recordedAt: Date
}

/** Selects trips: those of a bus, of one template, or of the whole school. */
export interface TripsOf {
  readonly busId?: string | undefined
  readonly templateId?: string | undefined
}

/** The school's buses and their trips on the server. */
export class BusRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  // Buses

  listBusesWithTrips() {
    return fetchAllPages(page => this.api.runGraphQLQuery(operations.busTripsOverview, {input: page}))
  }

  async countTripTemplates(): Promise<number> {
    const buses = await this.listBusesWithTrips()
    return buses.reduce((sum, bus) => sum + bus.trip_templates.length, 0)
  }

  async countRunningTrips(): Promise<number> {
    const input = {filter: {status: 'ACTIVE'}, limit: 1} as const
    return (await this.#listRunningTrips(input)).total
  }

  /** A page of them; the search finds names and plates. */
  listBuses(search: string, offset: number, limit = 30) {
    const input = {limit, offset, ...(search && {filter: {search}})}
    return this.api.runGraphQLQuery(operations.busList, {input})
  }

  listNewestBuses() {
    return this.api.runGraphQLQuery(operations.busList, {input: {limit: 100, offset: 0, order: newestFirst}})
  }

  createBus(input: operations.BusCreateInput) {
    return this.api.runGraphQLMutation(operations.busCreate, {input})
  }

  /** An absent field stays as it is. */
  updateBus(input: operations.BusUpdateInput) {
    return this.api.runGraphQLMutation(operations.busUpdate, {input})
  }

  deleteBus(id: string) {
    return this.api.runGraphQLMutation(operations.busDelete, {id})
  }

  getBus(id: string) {
    return this.api.runGraphQLQuery(operations.busGet, {id})
  }

  // Trip templates and their students

  listTripTemplates(busId: string) {
    return this.api.runGraphQLQuery(operations.busTripTemplateList, {busId})
  }

  createTripTemplate(input: operations.BusTripTemplateCreateInput) {
    return this.api.runGraphQLMutation(operations.busTripTemplateCreate, {input})
  }

  /** An absent field stays as it is. */
  updateTripTemplate(input: operations.BusTripTemplateUpdateInput) {
    return this.api.runGraphQLMutation(operations.busTripTemplateUpdate, {input})
  }

  /** Makes the way back for a trip, with the same crew and the same students. */
  createTripTemplatePair(source_template_id: string) {
    return this.api.runGraphQLMutation(operations.busTripTemplatePairCreate, {input: {source_template_id}})
  }

  unpairTripTemplate(id: string) {
    return this.api.runGraphQLMutation(operations.busTripTemplateUnpair, {id})
  }

  deleteTripTemplate(id: string) {
    return this.api.runGraphQLMutation(operations.busTripTemplateDelete, {id})
  }

  /** Assigns a member of the staff to a trip, or a new account. */
  assignTemplateStaff(input: operations.BusTemplateStaffAssignInput) {
    return this.api.runGraphQLMutation(operations.busTemplateStaffAssign, {input})
  }

  removeTemplateStaff(template_id: string, user_id: string) {
    return this.api.runGraphQLMutation(operations.busTemplateStaffRemove, {input: {template_id, user_id}})
  }

  listTemplateStudents(templateId: string) {
    return this.api.runGraphQLQuery(operations.busTemplateStudentList, {templateId})
  }

  /** Gives a student a place on a trip, and takes him off others that go the same way. */
  assignStudentToTemplate(template_id: string, student_user_id: string, home?: MapPoint) {
    const stop = home && {home_latitude: home.latitude, home_longitude: home.longitude}
    const input = {template_id, student_user_id, ...stop}
    return this.api.runGraphQLMutation(operations.busTemplateStudentAssign, {input})
  }

  /** Takes a student off a trip, by his place on its bus. */
  removeStudentFromTemplate(template_id: string, bus_student_id: string) {
    return this.api.runGraphQLMutation(operations.busTemplateStudentRemove, {
      input: {template_id, bus_student_id},
    })
  }

  /** Takes the places on the bus of all students, the first stop first. */
  reorderTemplateStudents(template_id: string, ordered_ids: readonly string[]) {
    return this.api.runGraphQLMutation(operations.busTemplateStudentReorder, {
      input: {template_id, ordered_ids},
    })
  }

  /** Sets where the bus stops for a student, by his place on the bus. */
  setStudentHomePoint(bus_student_id: string, {latitude, longitude}: MapPoint) {
    const input = {bus_student_id, home_latitude: latitude, home_longitude: longitude}
    return this.api.runGraphQLMutation(operations.busStudentHomePointSet, {input})
  }

  /** Without a return point or an outcome, those on the server stay. */
  setStudentHomeLocation(
    student_user_id: string,
    home: MapPoint,
    {returnPoint, outcome}: {returnPoint?: MapPoint | undefined; outcome?: LocationReviewOutcome} = {},
  ) {
    const input = {
      student_user_id,
      home_latitude: home.latitude,
      home_longitude: home.longitude,
      ...(returnPoint && {
        return_latitude: returnPoint.latitude,
        return_longitude: returnPoint.longitude,
      }),
      ...(outcome && {review_outcome: outcome}),
    }
    return this.api.runGraphQLMutation(studentHomeLocationSet, {input})
  }

  /** Students who ride with a bus, of one part of the map or of all of it. */
  fetchDistributionPage(
    {grade_id, section_id, search, onlyUnassigned}: DistributionFilter,
    offset: number,
    limit: number,
    bounds?: MapBounds,
  ) {
    const filter = {
      bus_enrolled: true,
      ...(grade_id && {grade_id}),
      ...(section_id && {section_id}),
      ...(search && {search}),
    }
    const input = {
      filter,
      limit,
      offset,
      ...(onlyUnassigned && {only_unassigned: true}),
      ...(bounds && {
        max_latitude: bounds.north,
        min_latitude: bounds.south,
        max_longitude: bounds.east,
        min_longitude: bounds.west,
      }),
    }
    return this.api.runGraphQLQuery(studentLocationList, {input})
  }

  /** Students whose parents have suggested a home location that is not reviewed yet. */
  listLocationReviewRequests(filter: {readonly bus_enrolled?: true}, offset: number, limit = 50) {
    const input = {
      filter,
      limit,
      offset,
      only_pending_review: true,
      order: {direction: 'DESC', field: 'parent_location_changed_at'},
    } as const
    return this.api.runGraphQLQuery(studentLocationReviewList, {input})
  }

  /** Students who ride with a bus and have no home location. */
  listMissingLocationStudents(
    {search, grade_id, section_id}: MissingLocationFilter,
    offset: number,
    limit: number,
  ) {
    const filter = {
      bus_enrolled: true,
      ...(grade_id && {grade_id}),
      ...(section_id && {section_id}),
      ...(search && {search}),
    }
    const input = {filter, limit, offset, only_missing_location: true}
    return this.api.runGraphQLQuery(studentMissingLocationList, {input})
  }

  /** Asks parents where their children live. The server skips those who were asked today. */
  requestStudentLocations(student_user_ids: readonly string[]) {
    return this.api.runGraphQLMutation(studentLocationRequestNotify, {input: {student_user_ids}})
  }

  // Trips

  startTrip(template_id: string, {latitude, longitude, accuracy, recordedAt}: StartFix) {
    const input = {
      template_id,
      start_latitude: latitude,
      start_longitude: longitude,
      start_recorded_at: recordedAt.toISOString(),
      ...(accuracy !== undefined && {start_accuracy: accuracy}),
    }
    return this.api.runGraphQLMutation(operations.busTripStart, {input})
  }

  endTrip(id: string) {
    return this.api.runGraphQLMutation(operations.busTripEnd, {id})
  }

  /** The bus's running trip; null when there is none. */
  fetchActiveTrip(busId: string) {
    return this.api.runGraphQLQuery(operations.busTripActive, {busId})
  }

  /** A trip with what happened on it, from its first event to its last. */
  async getTrip(id: string): Promise<BusTripStory> {
    const trip = await askWithoutName<BusTripStory>(
      'BusStudentTripEvent.student',
      () => this.api.runGraphQLQuery(operations.busTripGet, {id}),
      () => this.api.runGraphQLQuery(operations.busTripGetNoStudents, {id}),
    )
    return {
      ...trip,
      events: inOrderOf(trip.events, ({occurred_at}) => occurred_at),
      overspeed_events: inOrderOf(trip.overspeed_events, ({started_at}) => started_at),
    }
  }

  /** All running trips, of one bus or of the whole school. */
  listLiveTrips(bus_id?: string): Promise<readonly LiveTripRecord[]> {
    const filter = {bus_id, status: 'ACTIVE'} as const
    return fetchAllPages<LiveTripRecord>(page => this.#listRunningTrips({...page, filter}))
  }

  #listRunningTrips(input: operations.BusTripListInput): Promise<ListPage<LiveTripRecord>> {
    return askWithoutName<ListPage<LiveTripRecord>>(
      'BusTrip.started_by',
      () => this.api.runGraphQLQuery(operations.busTripListLive, {input}),
      () => this.api.runGraphQLQuery(operations.busTripListLiveNoStarter, {input}),
    )
  }

  /** The latest first. */
  listTripHistory({busId, templateId}: TripsOf, offset: number, limit = 50) {
    const filter = {bus_id: busId, template_id: templateId}
    return this.api.runGraphQLQuery(operations.busTripList, {input: {filter, limit, offset}})
  }

  /** Where a bus was on a trip: one point for each stretch of so many seconds. */
  listTripLocations(trip_id: string, sample_seconds: number) {
    const filter = {trip_id, sample_seconds}
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.busLocationList, {input: {...page, filter}}),
    )
  }

  /** Sends positions of a bus. Points that are sent again are stored once. */
  submitLocationBatch(trip_id: string, points: operations.BusLocationBatchSubmitInput['points']) {
    return this.api.runGraphQLMutation(operations.busLocationBatchSubmit, {input: {trip_id, points}})
  }

  // Students on a running trip

  fetchManifest(tripId: string) {
    return this.api.runGraphQLQuery(operations.busTripManifest, {tripId})
  }

  listStudentContacts(tripId: string, studentUserId: string) {
    return this.api.runGraphQLQuery(operations.busTripStudentContacts, {tripId, studentUserId})
  }

  notifyParents(trip_id: string, student_user_id: string) {
    return this.api.runGraphQLMutation(operations.busStudentNotify, {input: {trip_id, student_user_id}})
  }

  recordAtStop(trip_id: string, student_user_id: string) {
    return this.api.runGraphQLMutation(operations.busStudentAtStopRecord, {input: {trip_id, student_user_id}})
  }

  recordNoShow(trip_id: string, student_user_id: string) {
    return this.api.runGraphQLMutation(operations.busStudentNoShowRecord, {input: {trip_id, student_user_id}})
  }

  setNotComing(trip_id: string, student_user_id: string) {
    return this.api.runGraphQLMutation(operations.busStudentNotComingSet, {input: {trip_id, student_user_id}})
  }

  cancelNotComing(trip_id: string, student_user_id: string) {
    return this.api.runGraphQLMutation(operations.busStudentNotComingCancel, {
      input: {trip_id, student_user_id},
    })
  }

  recordStudentEvent(trip_id: string, student_user_id: string, event_type: BusTripEventType) {
    const input = {trip_id, student_user_id, event_type}
    return this.api.runGraphQLMutation(operations.busStudentEventRecord, {input})
  }

  /** A student holds his card to the phone; the server decides what that records. */
  recordCardScan(trip_id: string, value: string) {
    return this.api.runGraphQLMutation(operations.busStudentScanRecord, {
      input: {trip_id, kind: 'NFC_UID', value},
    })
  }
}

const inOrderOf = <Entry>(entries: readonly Entry[], timeOf: (entry: Entry) => string): readonly Entry[] =>
  [...entries].sort((one, other) => Date.parse(timeOf(one)) - Date.parse(timeOf(other)))
