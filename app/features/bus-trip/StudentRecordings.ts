import type {BusTripDirection} from '#/api/types.generated'
import {showNoticeDialog} from '#/components/floating/showNoticeDialog'
import {dismissFailure} from '#/components/floating/snackbar'
import {isolatedName} from '#/components/format/isolatedText'
import {recordingsKey} from '#/features/bus-trip/recordingsKey'
import {sharedRequest} from '#/features/bus-trip/sharedRequest'
import {showLostRecordings} from '#/features/bus-trip/showLostRecordings'
import {isLasting, type RecordedAction} from '#/features/bus-trip/tripStudentActions'
import {isTripGone} from '#/features/trip-tracking/DriverGpsService'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {preferences} from '#/platform/preferences'
import {BusRepository} from '#/school/transport/BusRepository'
import {isReturnTrip, personFullName, type TripManifestEntry} from '#/school/transport/records'
import {ApiException, SessionExpiredException} from '#/session/AppException'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SessionCubit} from '#/session/SessionCubit'
import {sendWhenOnline} from '#/session/sendWhenOnline'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {LoadingHolder} from '#/state/LoadingHolder'
import {runSingleFlight} from '#/state/runSingleFlight'
import {PageScope} from '#/state/useHolder'

/** A driver's recording for a student of a running trip. */
export interface StudentRecording {
  readonly tripId: string
  readonly studentId: string
  readonly action: RecordedAction
  readonly direction?: BusTripDirection
  /** Recordings that the school needs before it: a student who gets off has got on. */
  readonly earlier?: readonly RecordedAction[]
}

/** Recordings that need another one before, which may still wait for a network. */
const follows: {readonly [action in RecordedAction]?: RecordedAction} = {
  alight: 'board',
  cancelAbsence: 'notComing',
  board: 'cancelAbsence',
  noShow: 'cancelAbsence',
  notComing: 'cancelAbsence',
}

/** The latest recording for a student, behind those earlier ones that it needs. */
function following({earlier = [], action}: StudentRecording, latest: StudentRecording): StudentRecording {
  const before = [...earlier, action]
  // A student who does not get off at home may be asleep in the bus: there "no-show" does not correct a tap by mistake.
  const isMissedAtHome = latest.action === 'noShow' && latest.direction === 'RETURN_FROM_SCHOOL'
  const needed = isMissedAtHome ? 'board' : follows[latest.action]
  return {...latest, earlier: before.slice(0, before.lastIndexOf(needed!) + 1)}
}

type Standing = Pick<TripManifestEntry, 'status' | 'direction'>

/** Whether a student has the status that this recording leads to. */
const isReached: {readonly [action in RecordedAction]: (standing: Standing) => boolean} = {
  // On the way home a student is told that the bus is near while sitting in it.
  board: ({status, direction}) =>
    ['IN_BUS', 'ARRIVED', ...(isReturnTrip({direction}) ? ['NOTIFIED', 'NOTIFIED_SEEN'] : [])].includes(
      status,
    ),
  alight: ({status}) => status === 'ARRIVED',
  noShow: ({status}) => status === 'NO_SHOW',
  notComing: ({status}) => status === 'NOT_COMING',
  cancelAbsence: ({status}) => status !== 'NOT_COMING',
  notify: () => false,
  atStop: () => false,
}

const entryOf = (manifest: readonly TripManifestEntry[], studentId: string) =>
  manifest.find(({bus_student}) => bus_student.student_user_id === studentId)

/** Whether the trip's list has the recording, from this phone or another one. */
export function isRecorded(
  manifest: readonly TripManifestEntry[],
  {studentId, action}: Pick<StudentRecording, 'studentId' | 'action'>,
): boolean {
  const entry = entryOf(manifest, studentId)
  return entry !== undefined && isReached[action](entry)
}

const statusBy: {readonly [action in RecordedAction]?: TripManifestEntry['status']} = {
  board: 'IN_BUS',
  alight: 'ARRIVED',
  noShow: 'NO_SHOW',
  notComing: 'NOT_COMING',
}

/** The students with this recording applied. */
export function withRecorded(
  manifest: readonly TripManifestEntry[],
  recording: Pick<StudentRecording, 'studentId' | 'action'>,
): readonly TripManifestEntry[] {
  const status = statusBy[recording.action]
  if (!status || isRecorded(manifest, recording)) return manifest
  const isOf = ({bus_student}: TripManifestEntry) => bus_student.student_user_id === recording.studentId
  return manifest.map(entry => (isOf(entry) ? {...entry, status} : entry))
}

interface Open {
  latest: StudentRecording
  /** Resolves with whether the school has the recording. */
  outcome: Promise<boolean>
}

/** The latest recording for a student, and its outcome. */
export interface OpenRecording
  extends Pick<StudentRecording, 'studentId' | 'action'>,
    Pick<Open, 'outcome'> {}

/** One request for a trip's state, for all of its students together. */
interface Look {
  readonly tripId: string
  readonly manifest: () => Promise<readonly TripManifestEntry[]>
  readonly isRunning: () => Promise<boolean>
}

/** The answer, or `otherwise` for a trip that this driver may no longer see. */
const unlessGone = <Answer>(request: Promise<Answer>, otherwise: Answer): Promise<Answer> =>
  request.catch(error => {
    if (isTripGone(error)) return otherwise
    throw error
  })

/**
 * Sends drivers' recordings to the school. A bus drives through places without a network: there they wait for one, also
 * when the page is left or the phone ends the program.
 */
export class StudentRecordings extends LoadingHolder<{
  /** The recordings that wait for a network, by student. */
  readonly unsent: ReadonlyMap<string, RecordedAction>
}> {
  readonly #open = new Map<string, Open>()
  /** The students' names, as the driver has read them: a list from which the office has taken a student lacks his. */
  readonly #names: Map<string, string>
  #look: Look | undefined
  /** The notices for the signed-in user. */
  readonly #notices = new PageScope()

  constructor(
    private readonly repository = service(BusRepository),
    private readonly session = service(SessionCubit),
  ) {
    super({unsent: new Map()})
    const seen = service(RunningTripMarkerStore).readSeen()?.manifest ?? []
    this.#names = new Map(
      seen.map(({bus_student: {student_user_id, student}}) => [student_user_id, personFullName(student)]),
    )
    // Only the memory is emptied: the recordings on the device are sent when this driver signs in again.
    service(LogoutHooks).add(() => {
      this.#open.clear()
      this.#names.clear()
      this.#notices.close()
      this.emit({unsent: new Map()})
    })
  }

  /** Goes on with all recordings from before a restart, also where the trip's page is not opened again. */
  async resumeAll(): Promise<void> {
    for (const tripId of new Set(this.#kept().map(recording => recording.tripId))) {
      if (await this.#takesRecordings(tripId)) this.resume(tripId)
    }
  }

  /** Goes on with the recordings of a running trip. */
  resume(tripId: string): void {
    for (const recording of this.#kept()) {
      if (recording.tripId === tripId && !this.#open.has(recording.studentId))
        void this.#begin(recording, true)
    }
  }

  /** The recordings of a trip that are on their way; none of them rejects. */
  openOf(tripId: string): readonly OpenRecording[] {
    return [...this.#open.values()].flatMap(({latest: {studentId, action, ...latest}, outcome}) =>
      latest.tripId === tripId ? [{studentId, action, outcome}] : [],
    )
  }

  /** Resolves with whether the school has it. Students have one recording at a time: the latest counts. */
  record(recording: StudentRecording, name?: string): Promise<boolean> {
    const {tripId, studentId, action} = recording
    if (name) this.#names.set(studentId, name)
    const open = this.#open.get(studentId)
    if (open?.latest.tripId !== tripId) return this.#begin(recording)
    if (open.latest.action !== action && isLasting(action)) {
      open.latest = following(open.latest, recording)
      if (this.state.unsent.has(studentId)) this.#showUnsent(studentId, action)
      this.#keep(open.latest)
    }
    return open.outcome
  }

  /** After a restart nobody knows whether the school has a recording. */
  #begin(latest: StudentRecording, isDoubtful = false): Promise<boolean> {
    const open: Open = {latest, outcome: Promise.resolve(false)}
    this.#open.set(latest.studentId, open)
    if (isLasting(latest.action)) this.#keep(latest)
    open.outcome = this.#send(open, isDoubtful)
    return open.outcome
  }

  async #send(open: Open, isDoubtful: boolean): Promise<boolean> {
    const {studentId, tripId} = open.latest
    const isOwn = () => this.#open.get(studentId) === open
    let sent: RecordedAction | undefined
    /** The recording to send next. */
    const next = () => {
      sent = open.latest.earlier?.[0] ?? open.latest.action
      return {tripId, studentId, action: sent}
    }
    // Looks for this very status. A changed one would not do: parents may say "ready" just while he gets on.
    const isMade = async () => isOwn() && isRecorded(await this.#lookAt(tripId).manifest(), next())
    const send = async () => {
      // Somebody else may have signed in while the recording waited.
      if (!isOwn()) throw new SessionExpiredException('')
      await this.#sendTo(next()).catch(async error => {
        // A colleague on the same trip may have recorded it meanwhile.
        if (!(error instanceof ApiException) || error.isNetwork || !(await isMade())) throw error
      })
    }
    const perseverance = {
      isDoubtful,
      isMade,
      isWanted: () => isLasting(open.latest.action),
      onWait: () => isOwn() && this.#showUnsent(studentId, open.latest.action),
    }
    const sendAll = async () => {
      for (;;) {
        await sendWhenOnline(send, perseverance)
        const {earlier = [], action} = open.latest
        // The driver has recorded another status for this student meanwhile, which is sent next.
        if (sent !== (earlier[0] ?? action)) continue
        if (earlier.length === 0) return
        open.latest = {...open.latest, earlier: earlier.slice(1)}
      }
    }
    const sending = this.change(() =>
      sendAll().catch(async error => {
        throw await this.#withName(error, open.latest)
      }),
    )
    const failure = await sending.then(
      () => undefined,
      (error: unknown) => error,
    )
    if (isOwn()) {
      const hasWaited = isDoubtful || this.state.unsent.has(studentId)
      this.#open.delete(studentId)
      this.#showUnsent(studentId, undefined)
      if (!failure) this.#forget([open.latest])
      // After the end of a session the recording stays on the device: `resumeAll` goes on with it.
      else if (!(failure instanceof SessionExpiredException))
        void this.#giveUp(open.latest, hasWaited ? failure : undefined)
    }
    return !failure
  }

  /** Adds the student's name to a refusal: once the row is as it was, or gone, nothing else tells whom it concerns. */
  async #withName(error: unknown, {tripId, studentId}: StudentRecording): Promise<unknown> {
    if (!(error instanceof ApiException) || error.isNetwork) return error
    const manifest = this.#names.has(studentId)
      ? []
      : await this.#lookAt(tripId)
          .manifest()
          .catch(() => [])
    return new ApiException(`${isolatedName(this.#nameOf(studentId, manifest))}: ${error.message}`, error)
  }

  #nameOf(studentId: string, manifest: readonly TripManifestEntry[]): string {
    return this.#names.get(studentId) ?? personFullName(entryOf(manifest, studentId)?.bus_student.student)
  }

  /** Drops a refused recording. A driver on the road would miss the message of a late refusal. */
  async #giveUp(refused: StudentRecording, late: unknown): Promise<void> {
    if (!isLasting(refused.action) || !(await this.#takesRecordings(refused.tripId))) return
    // The driver may have recorded another status meanwhile.
    if (this.#open.has(refused.studentId)) return
    this.#forget([refused])
    if (!(late instanceof ApiException)) return
    dismissFailure()
    await showNoticeDialog(this.#notices, {title: translate('Not recorded'), message: late.message})
  }

  #lookAt(tripId: string): Look {
    if (this.#look?.tripId !== tripId) {
      this.#look = {
        tripId,
        manifest: sharedRequest(() => unlessGone(this.repository.fetchManifest(tripId), [])),
        isRunning: sharedRequest(() =>
          unlessGone(
            this.repository.getTrip(tripId).then(({status}) => status !== 'ENDED'),
            false,
          ),
        ),
      }
    }
    return this.#look
  }

  /**
   * Whether a trip still takes recordings. For one that has ended its driver is told what the school lacks. Without an
   * answer the recordings stay on the device until the next time.
   */
  async #takesRecordings(tripId: string): Promise<boolean> {
    try {
      const isRunning = await this.#lookAt(tripId).isRunning()
      if (!isRunning) runSingleFlight('lost-recordings', tripId, () => this.#tellLost(tripId)).catch(() => {})
      return isRunning
    } catch {
      return false
    }
  }

  async #tellLost(tripId: string): Promise<void> {
    const {user} = this.session.state
    // The driver hears of all of them at once.
    await Promise.all(this.openOf(tripId).map(({outcome}) => outcome))
    const manifest = await this.#lookAt(tripId).manifest()
    const late = this.#kept().filter(recording => recording.tripId === tripId)
    const lost = late.filter(recording => !isRecorded(manifest, recording))
    const named = lost.map(({studentId, action}) => ({name: this.#nameOf(studentId, manifest), action}))
    if (lost.length > 0) await showLostRecordings(this.#notices, named)
    // A driver whose session ended meanwhile may not have seen the notice.
    if (user?.id === this.session.state.user?.id) this.#forget(late)
  }

  #sendTo({tripId, studentId, action}: StudentRecording): Promise<unknown> {
    const {repository} = this
    const requests: {readonly [action in RecordedAction]: () => Promise<unknown>} = {
      notify: () => repository.notifyParents(tripId, studentId),
      atStop: () => repository.recordAtStop(tripId, studentId),
      board: () => repository.recordStudentEvent(tripId, studentId, 'BOARDED'),
      alight: () => repository.recordStudentEvent(tripId, studentId, 'ALIGHTED'),
      noShow: () => repository.recordNoShow(tripId, studentId),
      notComing: () => repository.setNotComing(tripId, studentId),
      cancelAbsence: () => repository.cancelNotComing(tripId, studentId),
    }
    return requests[action]()
  }

  #showUnsent(studentId: string, action: RecordedAction | undefined): void {
    if (this.state.unsent.get(studentId) === action) return
    const unsent = new Map(this.state.unsent)
    if (action) unsent.set(studentId, action)
    else unsent.delete(studentId)
    this.emit({unsent})
  }

  get #key(): string {
    return recordingsKey(this.session.state.user?.id)
  }

  /** Keeps the latest recording for each student of a trip. */
  #keep(recording: StudentRecording): void {
    this.#replace([recording], [recording])
  }

  #forget(old: readonly StudentRecording[]): void {
    this.#replace(old, [])
  }

  #replace(old: readonly StudentRecording[], latest: readonly StudentRecording[]): void {
    const isOld = ({tripId, studentId}: StudentRecording) =>
      old.some(one => one.tripId === tripId && one.studentId === studentId)
    const recordings = [...this.#kept().filter(one => !isOld(one)), ...latest]
    const saving =
      recordings.length > 0
        ? preferences.set(this.#key, JSON.stringify(recordings))
        : preferences.remove(this.#key)
    saving.catch(error => this.fail(error))
  }

  #kept(): readonly StudentRecording[] {
    try {
      return JSON.parse(preferences.get(this.#key) ?? '[]')
    } catch {
      return []
    }
  }
}
