import type {BusTripDirection} from '#/api/types.generated'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import {pointOrNone} from '#/components/map/mapFeatures'
import {AnswerOrder} from '#/features/bus-trip/AnswerOrder'
import {followBus} from '#/features/bus-trip/followBus'
import {
  isRecorded,
  type OpenRecording,
  StudentRecordings,
  withRecorded,
} from '#/features/bus-trip/StudentRecordings'
import {sharedRequest} from '#/features/bus-trip/sharedRequest'
import {startedAlreadyText, TripStarter} from '#/features/bus-trip/TripStarter'
import {TripTracking} from '#/features/bus-trip/TripTracking'
import type {RecordedAction} from '#/features/bus-trip/tripStudentActions'
import {UndoCountdown} from '#/features/bus-trip/UndoCountdown'
import {DriverGpsService, isTripGone} from '#/features/trip-tracking/DriverGpsService'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {lifecycle} from '#/platform/lifecycle'
import type {MapPoint} from '#/platform/map/MapPoint'
import {SchoolSettingsRepository} from '#/school/school-settings/SchoolSettingsRepository'
import {BusRepository, type StartFix} from '#/school/transport/BusRepository'
import {
  type BusRecord,
  type BusStudent,
  type BusTripRecord,
  type BusTripStudentContact,
  isReturnTrip,
  personFullName,
  pointForDirection,
  returnPointOf,
  type TripManifestEntry,
  type TripTemplateRecord,
} from '#/school/transport/records'
import {AppException, leavesDoubt, mayHaveArrived} from '#/session/AppException'
import {nextChance} from '#/session/sendWhenOnline'
import {withTimeLimit} from '#/session/withTimeLimit'
import {addBackendBreadcrumb} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {LoadingHolder} from '#/state/LoadingHolder'
import {oneAtATime} from '#/state/oneAtATime'

/** `loads.bus` is the load of the selected bus, `loads.manifest` that of its running trip's students. */
export interface BusTripState {
  readonly busId: string | undefined
  readonly bus: BusRecord | undefined
  readonly templates: readonly TripTemplateRecord[]
  readonly selectedTemplateId: string | undefined
  /** The direction of the selected template. */
  readonly direction: BusTripDirection
  readonly templateStudents: readonly BusStudent[]

  readonly activeTrip: BusTripRecord | undefined
  readonly manifest: readonly TripManifestEntry[]
  /** Recordings that are on their way, by student, until the manifest has them. */
  readonly pendingActions: ReadonlyMap<string, RecordedAction>
  /** The trip is being started or ended. */
  readonly tripBusy: boolean

  /** The bus's latest position, from this phone or from the server. */
  readonly busPosition: MapPoint | undefined
  readonly lastFixAt: Date | undefined
  readonly speedKmh: number | undefined
  readonly schoolEtaSeconds: number | undefined
  /** For a while this phone has had no position that can be relied on. */
  readonly gpsStale: boolean

  readonly schoolPoint: MapPoint | undefined
  readonly speedLimitKmh: number | undefined
}

const withoutTrip = {
  activeTrip: undefined,
  manifest: [],
  busPosition: undefined,
  lastFixAt: undefined,
  speedKmh: undefined,
  schoolEtaSeconds: undefined,
  gpsStale: false,
} satisfies Partial<BusTripState>

const withoutBus = {
  ...withoutTrip,
  busId: undefined,
  bus: undefined,
  templates: [],
  selectedTemplateId: undefined,
  direction: 'GO_TO_SCHOOL',
  templateStudents: [],
  pendingActions: new Map<string, RecordedAction>(),
} satisfies Partial<BusTripState>

interface Named {
  readonly name: string
}
const tripLabelOf = (bus: Named | undefined, template: Named | undefined): string =>
  [bus?.name, template?.name].filter(Boolean).join(' · ')

/** In seconds: a child stands at the door. */
const patienceOnRoad = 4

/** The answer, or without a network the last one. */
const orSeen = <Answer>(request: Promise<Answer>, seen: Answer | undefined): Promise<Answer> =>
  seen === undefined
    ? request
    : withTimeLimit(patienceOnRoad, request).catch(error => {
        if (error instanceof AppException && !error.isNetwork) throw error
        return seen
      })

/** In milliseconds: after so long, a bus that is shown by an old answer is loaded again. */
const patienceWithSeen = 30_000

/**
 * A bus and its running trip, for its driver and for those who look after it: selects, starts and ends the trip. It
 * follows the bus for as long as its page is there and in view; the screen need not do anything for that.
 */
export class BusTripCubit extends LoadingHolder<BusTripState> {
  /** The number of the last selection: earlier ones are dropped. */
  #selection = 0
  readonly #tripAnswers = new AnswerOrder()
  readonly #manifestAnswers = new AnswerOrder()
  #manifestOf: string | undefined
  #unfollow = () => {}
  readonly #refreshSoon = oneAtATime(() => this.refreshActiveTrip())
  readonly #showRecorded = sharedRequest(() => this.refreshManifest())
  readonly tracking: TripTracking
  readonly starter: TripStarter

  constructor(
    private readonly repository = service(BusRepository),
    private readonly gps = service(DriverGpsService),
    private readonly marker = service(RunningTripMarkerStore),
    private readonly settings = service(SchoolSettingsRepository),
    private readonly recordings = service(StudentRecordings),
  ) {
    super({...withoutBus, tripBusy: false, schoolPoint: undefined, speedLimitKmh: undefined})
    const page = {
      show: (position: Partial<BusTripState>) => this.emit(position),
      onTripEnded: (tripId: string) => {
        if (tripId === this.state.activeTrip?.id) void this.#forgetTrip(tripId)
      },
    }
    this.starter = new TripStarter(repository, marker)
    this.tracking = new TripTracking(page, gps, marker)
    this.own(
      lifecycle.listen(isInForeground => {
        this.tracking.setInView(isInForeground)
        if (isInForeground && this.has('bus')) void this.refreshActiveTrip()
      }),
    )
    this.own(() => {
      this.#unfollow()
      this.tracking.close()
    })
  }

  // The bus and its trips

  /** Selects a bus, with this template or the first one in use. A loaded bus is not loaded again. */
  async selectBus(busId: string, templateId?: string): Promise<void> {
    if (busId === this.state.busId && this.has('bus')) {
      const template = this.state.templates.find(({id}) => id === templateId)
      if (template && template.id !== this.state.selectedTemplateId) void this.selectTemplate(template)
      void this.#loadSchool()
      if (this.state.activeTrip) this.tracking.reattachTracking(this.state.activeTrip)
      return
    }
    const isCurrent = this.#leaveBus()
    this.emit({busId})
    await this.load('bus', () => this.#openBus(busId, templateId, isCurrent), this.#selection)
    void this.#openOnceOnline(isCurrent)
  }

  /** Selects the bus of a trip that is known only by its id. */
  async openTripById(tripId: string): Promise<void> {
    const isCurrent = this.#leaveBus()
    const open = async () => {
      const {bus_id} = await this.repository.getTrip(tripId)
      if (isCurrent()) this.emit({busId: bus_id})
      return this.#openBus(bus_id, undefined, isCurrent)
    }
    await this.load('bus', open, this.#selection)
    void this.#openOnceOnline(isCurrent)
  }

  /** For a driver whose phone has restarted in a dead zone: he has no hand free to try again. */
  async #openOnceOnline(isCurrent: () => boolean): Promise<void> {
    while (isCurrent() && !this.has('bus')) {
      const error = this.state.loads.bus?.error
      if (error && !(error instanceof AppException && error.isNetwork)) return
      await nextChance()
      // The driver may have tried again meanwhile.
      const isSame = error !== undefined && error === this.state.loads.bus?.error
      if (isSame && isCurrent() && lifecycle.isInForeground) await this.reload('bus')
    }
  }

  /** Loads the trip's students, again if it is selected already. */
  async selectTemplate({id, direction}: TripTemplateRecord): Promise<void> {
    this.emit({selectedTemplateId: id, direction})
    await this.load('templateStudents', () => this.repository.listTemplateStudents(id), id)
  }

  /** Sets the home of a student of the selected template. */
  setTemplateStudentHome(busStudentId: string, home: MapPoint) {
    return this.change(() => this.repository.setStudentHomePoint(busStudentId, home), 'templateStudents')
  }

  #leaveBus(): () => boolean {
    const selection = ++this.#selection
    this.#unfollow()
    this.#tripAnswers.overtake()
    this.emit(withoutBus)
    return () => selection === this.#selection && !this.isClosed
  }

  async #openBus(
    busId: string,
    templateId: string | undefined,
    isCurrent: () => boolean,
  ): Promise<BusRecord> {
    const isNews = this.#tripAnswers.ask()
    void this.#loadSchool()
    const seen = this.marker.readSeen(busId)?.bus
    const bus = await orSeen(this.repository.getBus(busId), seen)
    if (!isCurrent()) return bus
    if (bus === seen)
      void nextChance(patienceWithSeen).then(() => (isCurrent() ? this.reload('bus') : undefined))
    const templates = bus.trip_templates
    this.emit({bus, templates})
    const selected = templates.find(({id}) => id === this.state.selectedTemplateId)
    const first = templates.find(({id}) => id === templateId) ?? templates.find(({is_active}) => is_active)
    const template = this.has('bus') ? selected : first
    this.emit({selectedTemplateId: template?.id, ...(template && {direction: template.direction})})
    const isTripShown = isNews() ? this.#takeTrip(bus.active_trip) : Promise.resolve()
    const loadStudents = () => {
      const isSelected = isCurrent() && template?.id === this.state.selectedTemplateId
      if (template && isSelected) void this.selectTemplate(template)
    }
    // For a running trip, the students come first.
    if (bus.active_trip) void isTripShown.then(loadStudents)
    else loadStudents()
    if (!this.isCovered || this.tracking.ownsTracking) this.#follow(busId)
    return bus
  }

  /** The school's place and its speed limit: map and speed can do without them. */
  async #loadSchool(): Promise<void> {
    if (this.state.schoolPoint) return
    try {
      const {latitude, longitude, bus_max_speed_kmh} = await this.settings.fetchSchoolSettings()
      const schoolPoint = pointOrNone(latitude, longitude)
      this.emit({schoolPoint, speedLimitKmh: bus_max_speed_kmh ?? undefined})
      if (!schoolPoint) addBackendBreadcrumb('the school has no place on the map', 'BusTripCubit')
    } catch (error) {
      this.fail(error)
    }
  }

  // The running trip

  /** Never rejects: the last answer stays on the page. */
  async refreshActiveTrip(): Promise<void> {
    const {busId} = this.state
    if (!busId) return
    this.tracking.noticeSilence()
    const isNews = this.#tripAnswers.ask()
    try {
      const trip = await this.repository.fetchActiveTrip(busId)
      if (busId === this.state.busId && isNews()) await this.#takeTrip(trip)
    } catch (error) {
      this.fail(error)
      // The driver was taken off the bus, or the trip is deleted: the phone must keep no homes and no parents' numbers.
      if (isTripGone(error) && busId === this.state.busId) {
        this.#leaveBus()
        await this.selectBus(busId)
      }
    }
  }

  /** Resolves with whether the students are up to date. */
  async refreshManifest(): Promise<boolean> {
    const {activeTrip} = this.state
    if (!activeTrip) return true
    const isNews = this.#manifestAnswers.ask()
    const request = async () => {
      const manifest = await this.repository.fetchManifest(activeTrip.id)
      return isNews() ? manifest : this.state.manifest
    }
    if (this.#manifestOf !== activeTrip.id || !this.has('manifest')) {
      this.#manifestOf = activeTrip.id
      const seen = this.marker.readSeen(activeTrip.bus_id)?.manifest
      await this.load('manifest', () => orSeen(request(), seen), activeTrip.id)
    } else {
      try {
        const manifest = await request()
        if (this.state.activeTrip?.id === activeTrip.id) this.emit({manifest})
      } catch (error) {
        this.fail(error)
        return false
      }
    }
    this.#keepSeenTrip()
    return true
  }

  #keepSeenTrip(): void {
    const {bus, activeTrip, manifest} = this.state
    if (!bus || !activeTrip || manifest.length === 0 || !this.tracking.shouldTrack(activeTrip)) return
    void this.marker.saveSeen({bus: {...bus, active_trip: activeTrip}, manifest})
  }

  /** Starts the selected template from the bus's position. A failure is told. */
  async startTrip(fix: StartFix): Promise<void> {
    const {bus, activeTrip, tripBusy} = this.state
    if (!bus || tripBusy) return
    // The running trip may have come while the driver confirmed his position.
    if (activeTrip) {
      if (!this.tracking.shouldTrack(activeTrip))
        showAppSnackbar(startedAlreadyText(bus, activeTrip), 'warning')
      return
    }
    this.emit({tripBusy: true})
    const start = async () => {
      const obstacle = await this.starter.findObstacle(bus.id)
      if (obstacle) throw new AppException(obstacle)
      const template = await this.#templateToStart(bus.id)
      return this.starter.start(bus, template.id, fix)
    }
    try {
      const trip = await this.change(start)
      const template = this.state.templates.find(({id}) => id === trip.template_id)
      await this.onTripStarted(trip, tripLabelOf(bus, template), fix)
    } catch (error) {
      // The failure has been told. A colleague may have begun a trip, or changed the templates.
      if (error instanceof AppException && !error.isNetwork) void this.reload('bus')
      // If the school has begun the trip, the driver goes on without another tap.
      else if (mayHaveArrived(error)) void nextChance().then(() => this.refreshActiveTrip())
    } finally {
      this.emit({tripBusy: false})
    }
  }

  /** From now on this phone records the bus's positions, also when the page has been left meanwhile. */
  async onTripStarted(trip: BusTripRecord, label: string, fix: StartFix): Promise<void> {
    await this.tracking.ownTrip(trip, label)
    const isShown = this.state.busId === trip.bus_id && !this.isClosed
    const {latitude, longitude, recordedAt} = fix
    const anchor = {point: {latitude, longitude}, at: recordedAt}
    if (!isShown) {
      await this.gps.start(trip.id, trip.bus_id, anchor, {initialPoint: fix})
      return
    }
    this.#tripAnswers.overtake()
    this.emit({tripBusy: false})
    await Promise.all([this.tracking.startTracking(trip, {anchor, initialPoint: fix}), this.#takeTrip(trip)])
  }

  /** The selected template, else one in its direction, which is made for a bus without any. */
  async #templateToStart(busId: string): Promise<TripTemplateRecord> {
    const {templates, selectedTemplateId, direction} = this.state
    const present =
      templates.find(({id}) => id === selectedTemplateId) ??
      templates.find(template => template.is_active && template.direction === direction)
    if (present) return present
    const name = translate(isReturnTrip({direction}) ? 'Return from school' : 'Go to school')
    const template = await this.repository.createTripTemplate({bus_id: busId, direction, name})
    this.emit({templates: [...templates, template]})
    void this.selectTemplate(template)
    return template
  }

  async endTrip(): Promise<void> {
    const {activeTrip, busId, tripBusy} = this.state
    if (!activeTrip || !busId || tripBusy) return
    this.emit({tripBusy: true})
    const hasEnded = async () => (await this.repository.fetchActiveTrip(busId))?.id !== activeTrip.id
    const send = async () => {
      try {
        await this.repository.endTrip(activeTrip.id)
      } catch (error) {
        if (!leavesDoubt(error) || !(await hasEnded().catch(() => false))) throw error
      }
    }
    const end = async () => {
      // Where the school refused a recording, the driver has been told. He sees who is missing, and can press again.
      if (!(await this.#finishRecordings(activeTrip.id, busId))) return false
      await this.gps.flushNow()
      await send()
      return true
    }
    try {
      if (await this.change(end)) await this.#forgetTrip(activeTrip.id)
    } catch {
      // The failure has been told, and the trip goes on.
    } finally {
      this.emit({tripBusy: false})
    }
  }

  /** Sends all recordings before the trip ends: students who have just got on must arrive with the others. */
  async #finishRecordings(tripId: string, busId: string): Promise<boolean> {
    // Without a network the trip cannot end, and this request fails at once.
    if (this.recordings.state.unsent.size > 0) await this.repository.fetchActiveTrip(busId)
    const outcomes = Promise.all(this.recordings.openOf(tripId).map(({outcome}) => outcome))
    const areMade = await withTimeLimit(30, outcomes).catch(() => {
      throw new AppException(translate('Check your internet connection'), {isNetwork: true})
    })
    return areMade.every(isMade => isMade)
  }

  async #takeTrip(trip: BusTripRecord | null): Promise<void> {
    const before = this.state.activeTrip
    if (!trip) {
      if (before) await this.#forgetTrip(before.id)
      return
    }
    const isNew = trip.id !== before?.id
    this.emit({
      ...(isNew && withoutTrip),
      activeTrip: trip,
      schoolEtaSeconds: trip.school_eta_seconds ?? undefined,
    })
    const place = pointOrNone(trip.last_latitude, trip.last_longitude)
    // The event stream does not repeat positions from before the page was opened.
    if (place && trip.last_location_at && !this.tracking.ownsTracking) {
      this.#showPosition(place, new Date(trip.last_location_at), trip.last_speed_kmh ?? undefined)
    }
    await this.#claimTrip(trip)
    void this.tracking.resumeTrackingIfNeeded(trip, isNew)
    if (isNew) this.#followRecordings(trip.id)
    await (isNew ? this.refreshManifest() : this.#showRecorded())
  }

  /** A trip that this phone has started is its own, also when the answer was lost. */
  async #claimTrip(trip: BusTripRecord): Promise<void> {
    // While `startTrip` is under way, it claims the trip itself.
    if (this.state.tripBusy || this.tracking.shouldTrack(trip) || !this.marker.hasAskedFor(trip)) return
    const {bus, templates} = this.state
    const template = templates.find(({id}) => id === trip.template_id)
    await this.tracking.ownTrip(trip, tripLabelOf(bus, template))
  }

  /** The trip is over, ended here or elsewhere. */
  async #forgetTrip(tripId: string): Promise<void> {
    void this.marker.clearIfTrip(tripId)
    if (this.state.activeTrip?.id === tripId) {
      // Boardings that could still be undone are sent now: the school refuses them, and so the driver hears of them.
      UndoCountdown.finishAll()
      this.#tripAnswers.overtake()
      // The driver says which trip comes next.
      this.emit({...withoutTrip, selectedTemplateId: undefined})
      // The driver who ends the trip himself need not be told.
      if (!this.state.tripBusy) showAppSnackbar(translate('The trip is over'))
    }
    await this.tracking.stopTracking(tripId)
  }

  // The students of the running trip. Their status comes from the server: a recording shows once the manifest has it.

  /** Also corrects a recording that the school has not answered yet. */
  async runStudentAction(action: RecordedAction, studentId: string): Promise<void> {
    const {activeTrip, manifest, pendingActions} = this.state
    if (!activeTrip) return
    const recording = {tripId: activeTrip.id, studentId, action, direction: activeTrip.direction}
    // A supervisor on the bus may have recorded it while it could still be taken back here.
    if (isRecorded(manifest, recording) && !pendingActions.has(studentId)) return
    const student = manifest.find(({bus_student}) => bus_student.student_user_id === studentId)?.bus_student
      .student
    const outcome = this.recordings.record(recording, personFullName(student))
    await this.#followRecording({studentId, action, outcome})
  }

  /** Recordings of an earlier page, or from before the phone ended the program, may still be on their way. */
  #followRecordings(tripId: string): void {
    this.recordings.resume(tripId)
    for (const open of this.recordings.openOf(tripId)) void this.#followRecording(open)
  }

  /** The student's row is busy until it shows the outcome. */
  async #followRecording({studentId, action, outcome}: OpenRecording): Promise<void> {
    const {activeTrip, pendingActions} = this.state
    if (!activeTrip) return
    this.emit({pendingActions: new Map(pendingActions).set(studentId, action)})
    const isMade = await outcome
    // The trip may have ended meanwhile.
    if (!isMade) void this.refreshActiveTrip()
    const isShown = await this.#showRecorded()
    const left = new Map(this.state.pendingActions)
    // The driver may have recorded something else meanwhile, which is still on its way.
    if (left.get(studentId) !== action) return
    if (isMade && !isShown) this.#showAsRecorded(studentId, action)
    left.delete(studentId)
    this.emit({pendingActions: left})
  }

  /** The network may end right behind a stop: the student who has got on is shown on the bus all the same. */
  #showAsRecorded(studentId: string, action: RecordedAction): void {
    this.#manifestAnswers.overtake()
    this.emit({manifest: withRecorded(this.state.manifest, {studentId, action})})
    this.#keepSeenTrip()
  }

  /** The outcome of a card that was held to the phone. Rejects when that is unknown. */
  async recordCardScan(cardValue: string) {
    const scan = await this.repository.recordCardScan(this.state.activeTrip?.id ?? '', cardValue)
    void this.#showRecorded()
    return scan
  }

  /** The phone numbers for a student; undefined without a trip, and after a failure, which is told. */
  async loadStudentContacts(studentId: string): Promise<readonly BusTripStudentContact[] | undefined> {
    const {activeTrip} = this.state
    if (!activeTrip) return undefined
    try {
      return await this.repository.listStudentContacts(activeTrip.id, studentId)
    } catch (error) {
      tellFailure(error)
      return undefined
    }
  }

  /** Moves the shown stop: on the way home that of a student whom the bus brings elsewhere. */
  async setStudentHomeLocation(studentId: string, point: MapPoint): Promise<void> {
    const {activeTrip, manifest} = this.state
    const student = manifest.find(entry => entry.bus_student.student_user_id === studentId)?.bus_student
    const save = () => {
      const isElsewhere =
        activeTrip && isReturnTrip(activeTrip) && returnPointOf(student?.student_profile ?? null)
      if (!student || !isElsewhere) return this.repository.setStudentHomeLocation(studentId, point)
      // The server takes no such stop without a home.
      const home = pointForDirection(student, 'GO_TO_SCHOOL') ?? point
      return this.repository.setStudentHomeLocation(studentId, home, {returnPoint: point})
    }
    await this.change(save).finally(() => this.refreshManifest())
  }

  // The live stream

  #follow(busId: string): void {
    this.#unfollow()
    this.#unfollow = followBus(busId, this.#refreshSoon, event => {
      const {tripId, latitude, longitude, recordedAt, schoolEtaSeconds, speedKmh} = event
      if (tripId !== this.state.activeTrip?.id) return
      this.emit({schoolEtaSeconds})
      this.#showPosition({latitude, longitude}, recordedAt, speedKmh)
    })
  }

  /** An onlooker's page follows the trip while it is seen; the driver's always does. */
  override cover(isCovered: boolean): void {
    super.cover(isCovered)
    if (this.tracking.ownsTracking) return
    this.#unfollow()
    const {busId} = this.state
    if (isCovered || !busId || !this.has('bus')) return
    this.#follow(busId)
    void this.refreshActiveTrip()
  }

  /** Unless a newer position is known: this phone may know better where it is. */
  #showPosition(busPosition: MapPoint, recordedAt: Date | undefined, speedKmh: number | undefined): void {
    const {lastFixAt} = this.state
    if (lastFixAt && recordedAt && recordedAt <= lastFixAt) return
    this.emit({busPosition, ...(recordedAt && {lastFixAt: recordedAt, speedKmh})})
  }
}
