import type {StudentTripAction} from '#/features/bus-trip/tripStudentActions'
import {BusRepository} from '#/features/transport/BusRepository'
import type {TripManifestEntry} from '#/features/transport/records'
import {preferences} from '#/platform/preferences'
import {SessionExpiredException} from '#/session/AppException'
import {SessionCubit} from '#/session/SessionCubit'
import {sendWhenOnline} from '#/session/sendWhenOnline'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

export type RecordedAction = Exclude<StudentTripAction, 'call'>

/** What a driver records for a student of a running trip. */
export interface StudentRecording {
  readonly tripId: string
  readonly studentId: string
  readonly action: RecordedAction
  /** How the student stood before. */
  readonly before: string | undefined
}

interface Open {
  latest: StudentRecording
  /** What the server may have by now, though it gave no answer. */
  tried: StudentRecording | undefined
  /** Whether the school has it. */
  outcome: Promise<boolean>
}

const key = 'unsent_trip_recordings'

/** Who hears only later that the bus is near, or at the door, is misled. */
export const isLasting = (action: RecordedAction): boolean => action !== 'notify' && action !== 'atStop'

export const statusIn = (manifest: readonly TripManifestEntry[], studentId: string): string | undefined =>
  manifest.find(({bus_student}) => bus_student.student_user_id === studentId)?.status

/**
 * Brings to the school what drivers record. A bus drives through places without a network: there it waits for one,
 * also when the page is left or the phone ends the program.
 */
export class StudentRecordings extends LoadingHolder<{
  /** What waits for a network, by student. */
  readonly unsent: ReadonlyMap<string, RecordedAction>
}> {
  readonly #open = new Map<string, Open>()

  constructor(
    private readonly repository = service(BusRepository),
    private readonly session = service(SessionCubit),
  ) {
    super({unsent: new Map()})
  }

  /** Goes on with what was recorded before a restart. */
  resume(): void {
    for (const recording of this.#kept()) {
      if (!this.#open.has(recording.studentId)) void this.#begin(recording, recording)
    }
  }

  /** What is on its way for the students of a trip; none of it rejects. */
  openOf(tripId: string): readonly (readonly [studentId: string, outcome: Promise<boolean>])[] {
    return [...this.#open].flatMap(([studentId, {latest, outcome}]) =>
      latest.tripId === tripId ? [[studentId, outcome] as const] : [],
    )
  }

  /** Resolves with whether the school has it. One thing at a time for each student; what still waits is replaced. */
  record(recording: StudentRecording): Promise<boolean> {
    const {studentId, action} = recording
    const open = this.#open.get(studentId)
    if (!open) return this.#begin(recording, undefined)
    if (this.state.unsent.has(studentId) && isLasting(action)) {
      open.latest = {...recording, before: open.latest.before}
      this.#showUnsent(studentId, action)
      this.#keep()
    }
    return open.outcome
  }

  #begin(latest: StudentRecording, tried: StudentRecording | undefined): Promise<boolean> {
    const open: Open = {latest, tried, outcome: Promise.resolve(false)}
    this.#open.set(latest.studentId, open)
    this.#keep()
    open.outcome = this.#send(open)
    return open.outcome
  }

  async #send(open: Open): Promise<boolean> {
    const {tripId, studentId, before} = open.latest
    const send = () => {
      this.#showUnsent(studentId, undefined)
      open.tried = open.latest
      return this.#sendTo(open.latest)
    }
    const perseverance = {
      isDoubtful: open.tried !== undefined,
      isMade: async () =>
        open.tried === open.latest &&
        statusIn(await this.repository.fetchManifest(tripId), studentId) !== before,
      isWanted: () => isLasting(open.latest.action),
      onWait: () => this.#showUnsent(studentId, open.latest.action),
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
      this.#open.delete(studentId)
      this.#showUnsent(studentId, undefined)
      if (isOver) this.#keep()
    }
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

  #keep(): void {
    const recordings = [...this.#open.values()]
      .map(({latest}) => latest)
      .filter(({action}) => isLasting(action))
    const kept = JSON.stringify({userId: this.session.state.user?.id, recordings})
    const saving = recordings.length > 0 ? preferences.set(key, kept) : preferences.remove(key)
    saving.catch(error => this.fail(error))
  }

  #kept(): readonly StudentRecording[] {
    try {
      const {userId, recordings} = JSON.parse(preferences.get(key) ?? '{}')
      return userId && userId === this.session.state.user?.id ? recordings : []
    } catch {
      return []
    }
  }
}
