import {sharedRequest} from '#/features/bus-trip/sharedRequest'
import type {StudentTripAction} from '#/features/bus-trip/tripStudentActions'
import {BusRepository} from '#/features/transport/BusRepository'
import {isReturnTrip, type TripManifestEntry} from '#/features/transport/records'
import {preferences} from '#/platform/preferences'
import {SessionExpiredException} from '#/session/AppException'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SessionCubit} from '#/session/SessionCubit'
import {sendWhenOnline} from '#/session/sendWhenOnline'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

export type RecordedAction = Exclude<StudentTripAction, 'call'>

/** What a driver records for a student of a running trip. */
interface StudentRecording {
  readonly tripId: string
  readonly studentId: string
  readonly action: RecordedAction
}

type Standing = Pick<TripManifestEntry, 'status' | 'direction'>

/** Whether a student stands as he does once this has been recorded. */
const isReached: {readonly [action in RecordedAction]: (standing: Standing) => boolean} = {
  // On the way home whoever is told that the bus is near sits in it.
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

/** Whether the school has it, from this phone or another one. */
export function isRecorded(
  manifest: readonly TripManifestEntry[],
  {studentId, action}: Pick<StudentRecording, 'studentId' | 'action'>,
): boolean {
  const entry = manifest.find(({bus_student}) => bus_student.student_user_id === studentId)
  return entry !== undefined && isReached[action](entry)
}

interface Open {
  latest: StudentRecording
  /** Whether the school has it. */
  outcome: Promise<boolean>
}

/** Who hears only later that the bus is near, or at the door, is misled. */
export const isLasting = (action: RecordedAction): boolean => action !== 'notify' && action !== 'atStop'

/**
 * Brings to the school what drivers record. A bus drives through places without a network: there it waits for one,
 * also when the page is left or the phone ends the program.
 */
export class StudentRecordings extends LoadingHolder<{
  /** What waits for a network, by student. */
  readonly unsent: ReadonlyMap<string, RecordedAction>
}> {
  readonly #open = new Map<string, Open>()
  #look: {readonly tripId: string; readonly manifest: () => Promise<readonly TripManifestEntry[]>} | undefined

  constructor(
    private readonly repository = service(BusRepository),
    private readonly session = service(SessionCubit),
  ) {
    super({unsent: new Map()})
    // It stays on the device until its driver is back.
    service(LogoutHooks).add(() => {
      this.#open.clear()
      this.emit({unsent: new Map()})
    })
  }

  /** Goes on with what was recorded on a trip before a restart. On one that is over by now nothing can be recorded. */
  resume(tripId: string): void {
    for (const recording of this.#kept()) {
      if (recording.tripId === tripId && !this.#open.has(recording.studentId))
        void this.#begin(recording, true)
    }
  }

  /** What is on its way for the students of a trip; none of it rejects. */
  openOf(tripId: string): readonly (readonly [studentId: string, outcome: Promise<boolean>])[] {
    return [...this.#open].flatMap(([studentId, {latest, outcome}]) =>
      latest.tripId === tripId ? [[studentId, outcome] as const] : [],
    )
  }

  /** Resolves with whether the school has it. One thing at a time for each student: the last word counts. */
  record(recording: StudentRecording): Promise<boolean> {
    const {tripId, studentId, action} = recording
    const open = this.#open.get(studentId)
    if (!open) return this.#begin(recording)
    const isKnown = open.latest.tripId === tripId && open.latest.action === action
    if (!isKnown && isLasting(action)) {
      open.latest = recording
      if (this.state.unsent.has(studentId)) this.#showUnsent(studentId, action)
      this.#keep()
    }
    return open.outcome
  }

  /** Of what was recorded before a restart nobody knows whether the school has it. */
  #begin(latest: StudentRecording, isDoubtful = false): Promise<boolean> {
    const open: Open = {latest, outcome: Promise.resolve(false)}
    this.#open.set(latest.studentId, open)
    this.#keep()
    open.outcome = this.#send(open, isDoubtful)
    return open.outcome
  }

  async #send(open: Open, isDoubtful: boolean): Promise<boolean> {
    const {studentId} = open.latest
    const isOwn = () => this.#open.get(studentId) === open
    const send = async (): Promise<void> => {
      // Somebody else may have signed in while it waited.
      if (!isOwn()) throw new SessionExpiredException('')
      const sent = open.latest
      await this.#sendTo(sent)
      if (open.latest !== sent) await send()
    }
    const perseverance = {
      isDoubtful,
      // That the student's status has changed would not do: parents say that he is ready just while he gets on.
      isMade: async () => isOwn() && isRecorded(await this.#lookAt(open.latest.tripId), open.latest),
      isWanted: () => isLasting(open.latest.action),
      onWait: () => isOwn() && this.#showUnsent(studentId, open.latest.action),
    }
    let isOver = true
    try {
      await this.change(() => sendWhenOnline(send, perseverance))
      return true
    } catch (error) {
      // Whoever signs in again goes on with it.
      isOver = !(error instanceof SessionExpiredException)
      return false
    } finally {
      if (isOwn()) {
        this.#open.delete(studentId)
        this.#showUnsent(studentId, undefined)
        if (isOver) this.#keep()
      }
    }
  }

  #lookAt(tripId: string): Promise<readonly TripManifestEntry[]> {
    if (this.#look?.tripId !== tripId) {
      this.#look = {tripId, manifest: sharedRequest(() => this.repository.fetchManifest(tripId))}
    }
    return this.#look.manifest()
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
    return `unsent_trip_recordings.${this.session.state.user?.id}`
  }

  #keep(): void {
    const recordings = [...this.#open.values()]
      .map(({latest}) => latest)
      .filter(({action}) => isLasting(action))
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
