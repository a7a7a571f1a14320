import {showAppSnackbar} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import {pointOrNone} from '#/components/map/mapFeatures'
import {studentHomePointOf} from '#/features/student-distribution/distributionPins'
import {
  busStudentIdForBus,
  type DistributionStudent,
  displacedTemplateIds,
  distributionStudent,
  isSameTrip,
  studentWithTrips,
  type TripIndex,
  type TripMembership,
  templateIdsOf,
  tripIndexOf,
} from '#/features/student-distribution/tripMemberships'
import type {MapBounds, MapPoint} from '#/platform/map/MapPoint'
import {SchoolSettingsRepository} from '#/school/school-settings/SchoolSettingsRepository'
import {BusRepository, type DistributionFilter} from '#/school/transport/BusRepository'
import {type BusOverviewRow, buildBusOverviewRows} from '#/school/transport/busOverviewRows'
import {personFullName} from '#/school/transport/records'
import {warningOfRunningTrip} from '#/school/transport/warningOfRunningTrip'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The trip that the user has chosen to fill. */
export interface FocusedTrip {
  readonly row: BusOverviewRow
  /** The user ids of its students; undefined until they are loaded. */
  readonly members: ReadonlySet<string> | undefined
}

interface StudentDistributionState {
  /** All students who have been loaded so far, by their user ids. */
  readonly students: ReadonlyMap<string, DistributionStudent>
  readonly trips: TripIndex
  readonly schoolPoint: MapPoint | undefined
  readonly missingLocationCount: number
  readonly focus: FocusedTrip | undefined
  readonly loadingStudents: boolean
  /** A filter or a search is set. */
  readonly isNarrowed: boolean
  /** Whether the server has answered for the present filter. */
  readonly isAnswered: boolean
  /** The map would show more students than were loaded. */
  readonly truncated: boolean
  /** The points that the map is to show; it moves for each new list. */
  readonly fitPoints: readonly MapPoint[]
}

const pageSize = 100
/** The most students that are loaded for one part of the map, and the most homes for finding its bounds. */
const mostInRegion = 600
const enoughHomes = 300

type Found = ReadonlyMap<string, DistributionStudent>

/** The students on the map, and their trips. */
export class StudentDistributionCubit extends LoadingHolder<StudentDistributionState> {
  #filter: DistributionFilter = {}
  #region: MapBounds | undefined
  #schoolPoint: Promise<void> | undefined
  #regionLoad = 0
  #fitLoad = 0
  #focusLoad = 0
  /** For each load on its way, the students whose trips have changed since it began: its answer may lack that. */
  readonly #changedMeanwhile = new Set<Set<string>>()

  constructor(
    private readonly repository = service(BusRepository),
    private readonly settings = service(SchoolSettingsRepository),
  ) {
    super({
      students: new Map(),
      trips: new Map(),
      schoolPoint: undefined,
      missingLocationCount: 0,
      focus: undefined,
      loadingStudents: false,
      isNarrowed: false,
      isAnswered: false,
      truncated: false,
      fitPoints: [],
    })
  }

  async start(): Promise<void> {
    void this.refreshMissingLocationCount()
    void this.ensureTripRowsLoaded()
    this.#schoolPoint ??= this.#loadSchoolPoint()
    await this.#schoolPoint
  }

  refreshMissingLocationCount(): Promise<void> {
    return this.load(
      'missingLocationCount',
      async () => (await this.repository.listMissingLocationStudents({}, 0, 1)).total,
    )
  }

  /** Homes may have been changed on other pages. */
  async refreshHomes(): Promise<void> {
    void this.refreshMissingLocationCount()
    if (this.#region) await this.loadForBounds(this.#region)
  }

  /** Loads the trips again when one of these students rides on a trip that was added meanwhile. */
  async ensureTripRowsLoaded(riders: readonly DistributionStudent[] = []): Promise<void> {
    // The trips may be on their way.
    const trips = await this.latest('trips')
    const isKnown = ({tripTemplateIds}: DistributionStudent) =>
      [...tripTemplateIds].every(id => trips?.has(id))
    if (trips && riders.every(isKnown)) return
    await this.load('trips', async () =>
      tripIndexOf(buildBusOverviewRows(await this.repository.listBusesWithTrips())),
    )
  }

  #loadSchoolPoint(): Promise<void> {
    return this.load('schoolPoint', async () => {
      const {latitude, longitude} = await this.settings.fetchSchoolSettings()
      return pointOrNone(latitude, longitude)
    })
  }

  // Students

  /**
   * Shows all students and the school, as soon as that is known; false when there are no students. A search from before
   * the map was there stays.
   */
  async loadInitial(): Promise<boolean> {
    await this.#schoolPoint
    return !this.isClosed && this.fitAllStudents(!this.state.isNarrowed)
  }

  /** Finds all students and shows their homes; false when there are none. */
  async fitAllStudents(includeSchool = false): Promise<boolean> {
    const load = ++this.#fitLoad
    const homesOf = (found: Found) =>
      [...found.values()].flatMap(student => studentHomePointOf(student) ?? [])
    try {
      const answer = await this.#loadStudents(
        () => load === this.#fitLoad,
        found => homesOf(found).length >= enoughHomes,
      )
      // A later load shows the students.
      if (!answer) return true
      const homes = homesOf(answer.found)
      if (homes.length === 0) return false
      const {schoolPoint} = this.state
      this.emit({fitPoints: includeSchool && schoolPoint ? [...homes, schoolPoint] : homes})
      return true
    } catch {
      return false
    }
  }

  /** Loads the students in the visible part of the map. */
  async loadForBounds(bounds: MapBounds): Promise<void> {
    this.#region = bounds
    const load = ++this.#regionLoad
    try {
      const answer = await this.#loadStudents(
        () => load === this.#regionLoad,
        found => found.size >= mostInRegion,
        bounds,
      )
      if (answer) this.emit({truncated: !answer.isComplete})
    } catch (error) {
      if (!this.isClosed && load === this.#regionLoad) tellFailure(error)
    }
  }

  /** Filters the students. The visible part of the map is loaded when they cannot all be found at once. */
  async applyFilters(filter: DistributionFilter, visible: MapBounds | undefined): Promise<void> {
    this.#filter = filter
    this.#regionLoad++
    const isNarrowed = Object.values(filter).some(Boolean)
    this.emit({students: new Map(), isNarrowed, isAnswered: false, truncated: false})
    const isShown = await this.fitAllStudents()
    const region = visible ?? this.#region
    if (!isShown && region) await this.loadForBounds(region)
  }

  /** Page by page, until there are enough. Undefined when the load was overtaken. */
  async #loadStudents(
    isCurrent: () => boolean,
    isEnough: (found: Found) => boolean,
    bounds?: MapBounds,
  ): Promise<{found: Found; isComplete: boolean} | undefined> {
    const changed = new Set<string>()
    this.#changedMeanwhile.add(changed)
    this.emit({loadingStudents: true})
    const found = new Map<string, DistributionStudent>()
    let isComplete = false
    try {
      for (let offset = 0; !isComplete; offset += pageSize) {
        const page = await this.repository.fetchDistributionPage(this.#filter, offset, pageSize, bounds)
        if (this.isClosed || !isCurrent()) return undefined
        for (const student of page.items) found.set(student.user_id, distributionStudent(student))
        if (isEnough(found)) break
        isComplete = page.items.length < pageSize || offset + pageSize >= page.total
      }
      const known = new Map(this.state.students)
      for (const [id, student] of found) if (!changed.has(id)) known.set(id, student)
      this.emit({students: known, isAnswered: true})
      return {found, isComplete}
    } finally {
      this.#changedMeanwhile.delete(changed)
      if (isCurrent()) this.emit({loadingStudents: false})
    }
  }

  // The trip that is being worked on

  async focusTrip(row: BusOverviewRow): Promise<void> {
    this.emit({focus: {row, members: undefined}})
    const riders = await this.#loadMembers(row)
    const homes = riders.flatMap(rider => pointOrNone(rider.home_latitude, rider.home_longitude) ?? [])
    if (homes.length > 0) this.emit({fitPoints: homes})
  }

  clearFocus(): void {
    this.#focusLoad++
    this.emit({focus: undefined})
  }

  async #loadMembers(row: BusOverviewRow) {
    const load = ++this.#focusLoad
    const isCurrent = () => !this.isClosed && load === this.#focusLoad
    try {
      const riders = await this.repository.listTemplateStudents(row.templates[0].id)
      if (!isCurrent()) return []
      this.emit({focus: {row, members: new Set(riders.map(({student_user_id}) => student_user_id))}})
      return riders
    } catch (error) {
      // The students of an earlier answer stay on the map.
      if (isCurrent() && !this.state.focus?.members) {
        tellFailure(error)
        this.clearFocus()
      }
      return []
    }
  }

  // Who is on which trip

  /** Puts a student on a trip, and takes him off those in the same direction. */
  assignToTrip(rider: DistributionStudent, row: BusOverviewRow): Promise<void> {
    return this.#changeTrips(rider, async student => {
      const {user_id: userId} = student
      const {trips, focus} = this.state
      const [first] = row.templates
      const displaced = displacedTemplateIds(student, row, trips)
      const own = [...student.tripTemplateIds].filter(id => !displaced.has(id))
      const pair = first.paired_template_id ? [first.paired_template_id] : []
      const joined = new Set([...own, ...templateIdsOf(row), ...pair])
      this.#replaceStudent(studentWithTrips(student, joined, trips, row.bus.id))
      if (focus && isSameTrip(row, focus.row)) this.#showMember(userId, true)
      else if (focus && templateIdsOf(focus.row).some(id => displaced.has(id)))
        this.#showMember(userId, false)

      const {id} = await this.repository.assignStudentToTemplate(
        first.id,
        userId,
        studentHomePointOf(student),
      )
      void warningOfRunningTrip(first, personFullName(student.user)).then(
        text => text && showAppSnackbar(text, 'warning'),
      )
      // The trip's list may have come meanwhile, from before the change.
      if (isSameTrip(row, this.state.focus?.row)) this.#showMember(userId, true)
      const shown = this.state.students.get(userId)
      if (!shown) return
      const others = shown.busEnrollments.filter(({busId}) => busId !== row.bus.id)
      this.#replaceStudent({...shown, busEnrollments: [...others, {busId: row.bus.id, busStudentId: id}]})
    })
  }

  /** Takes a student off some trips, one after the other. */
  removeMemberships(rider: DistributionStudent, memberships: readonly TripMembership[]): Promise<void> {
    return this.#changeTrips(rider, async student => {
      const {trips, focus} = this.state
      const removed = new Set(memberships.flatMap(({row}) => templateIdsOf(row)))
      const left = new Set([...student.tripTemplateIds].filter(id => !removed.has(id)))
      this.#replaceStudent(studentWithTrips(student, left, trips))
      if (memberships.some(({row}) => isSameTrip(row, focus?.row))) this.#showMember(student.user_id, false)
      for (const {row, primaryTemplateId, busStudentId} of memberships) {
        // When the user was asked, the student's place may just have been on its way.
        const place = busStudentIdForBus(student, row.bus.id) ?? busStudentId
        await this.repository.removeStudentFromTemplate(primaryTemplateId, place)
      }
    })
  }

  /** Puts a student on the chosen trip, or takes him off it. */
  async toggleTrip(student: DistributionStudent, {row, members}: FocusedTrip): Promise<void> {
    if (!members?.has(student.user_id)) return this.assignToTrip(student, row)
    const primaryTemplateId = row.templates[0].id
    // A colleague may have put him there since the map was loaded.
    const findPlace = async () => {
      const riders = await this.repository.listTemplateStudents(primaryTemplateId)
      return riders.find(({student_user_id}) => student_user_id === student.user_id)?.id
    }
    const busStudentId = busStudentIdForBus(student, row.bus.id) ?? (await findPlace())
    if (!busStudentId) return this.#showMember(student.user_id, false)
    const templateIds = new Set(templateIdsOf(row))
    await this.removeMemberships(student, [{busStudentId, row, templateIds, primaryTemplateId}])
  }

  /**
   * Shows a change at once. After a failure the old state is back, and then loaded again. A filter may have taken the
   * student off the map since the user chose his trip.
   */
  async #changeTrips(
    rider: DistributionStudent,
    action: (student: DistributionStudent) => Promise<void>,
  ): Promise<void> {
    const {user_id: userId} = rider
    const student = this.state.students.get(userId) ?? rider
    const wasMember = this.state.focus?.members?.has(userId)
    const focusLoad = this.#focusLoad
    const reload = () => void (this.#region && this.loadForBounds(this.#region))
    try {
      await this.change(() => action(student))
      if (!this.state.students.has(userId)) reload()
    } catch (error) {
      this.#replaceStudent(student)
      if (wasMember !== undefined && focusLoad === this.#focusLoad) this.#showMember(userId, wasMember)
      // A part of the change may have been made.
      reload()
      const {focus} = this.state
      if (focus?.members) void this.#loadMembers(focus.row)
      throw error
    }
  }

  #replaceStudent(student: DistributionStudent): void {
    for (const changed of this.#changedMeanwhile) changed.add(student.user_id)
    if (!this.state.students.has(student.user_id)) return
    this.emit({students: new Map([...this.state.students, [student.user_id, student]])})
  }

  #showMember(userId: string, isMember: boolean): void {
    const {focus} = this.state
    if (!focus?.members) return
    const members = new Set(focus.members)
    if (isMember) members.add(userId)
    else members.delete(userId)
    this.emit({focus: {...focus, members}})
  }
}

/** Whether a trip has more students than its bus has seats. */
export const isOverCapacity = (focus: FocusedTrip | undefined): boolean =>
  !!focus?.members && !!focus.row.bus.capacity && focus.members.size > focus.row.bus.capacity
