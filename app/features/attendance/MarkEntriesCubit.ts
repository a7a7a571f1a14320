import {type DayRecords, isStored, type MarkEntries, type MarkEntry} from '#/features/attendance/marking'
import {StateHolder} from '#/state/StateHolder'

interface MarkEntriesState {
  readonly entries: MarkEntries
  /** The students whose mark the last submission did not store. */
  readonly unsavedStudentIds: ReadonlySet<string>
  /** The marks could not be sent, now or earlier, and shall be later. */
  readonly isOverdue: boolean
}

const nothing: MarkEntriesState = {entries: new Map(), unsavedStudentIds: new Set(), isOverdue: false}

/** The marks on this page that are not sent yet. Each row reads its own alone, so that a tap redraws one. */
export class MarkEntriesCubit extends StateHolder<MarkEntriesState> {
  constructor() {
    super(nothing)
  }

  enter(studentId: string, entry: MarkEntry): void {
    const before = this.state.entries.get(studentId)
    const entries = new Map(this.state.entries).set(studentId, {...before, isOfRest: false, ...entry})
    this.emit({entries})
  }

  /** Marks all unmarked students as present. */
  enterRest(studentIds: readonly string[]): void {
    const rest = studentIds.map(id => [id, {status: 'PRESENT', isOfRest: true}] as const)
    this.emit({entries: new Map([...this.state.entries, ...rest])})
  }

  /** Puts back marks that were entered earlier. */
  restore(entries: readonly (readonly [studentId: string, MarkEntry])[]): void {
    this.emit({entries: new Map(entries), isOverdue: true})
  }

  /** Marks that the school has refused would be refused again. */
  noteFailure(isRefused: boolean): void {
    this.emit({isOverdue: !isRefused})
  }

  /** After sending: marks that were not stored are still to be sent. */
  keep(unsavedStudentIds: readonly string[]): void {
    const kept = [...this.state.entries].filter(([id]) => unsavedStudentIds.includes(id))
    const isOverdue = kept.length > 0
    this.emit({entries: new Map(kept), unsavedStudentIds: new Set(unsavedStudentIds), isOverdue})
  }

  /**
   * Forgets marks that the school has by now: a colleague may correct them later. Students who were marked present with
   * the rest are forgotten when their excuse came afterwards, on a slow line or from their parents just now.
   */
  forgetSettled(records: DayRecords, excuses: ReadonlyMap<string, unknown>): void {
    const left = [...this.state.entries].filter(
      ([id, entry]) => !isStored(entry, records.get(id)) && !(entry.isOfRest && excuses.has(id)),
    )
    if (left.length < this.state.entries.size) this.emit({entries: new Map(left)})
  }

  clear(): void {
    this.emit(nothing)
  }
}
