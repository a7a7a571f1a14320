import {type DayRecords, isStored, type MarkEntries, type MarkEntry} from '#/features/attendance/marking'
import {StateHolder} from '#/state/StateHolder'

interface MarkEntriesState {
  readonly entries: MarkEntries
  /** The students whose mark the last submission did not store. */
  readonly unsavedStudentIds: ReadonlySet<string>
  /** They could not be sent, now or earlier, and shall be later. */
  readonly isOverdue: boolean
}

const nothing: MarkEntriesState = {entries: new Map(), unsavedStudentIds: new Set(), isOverdue: false}

/** What was marked on this page and is not sent yet. Each row follows its own alone, so that a tap redraws one. */
export class MarkEntriesCubit extends StateHolder<MarkEntriesState> {
  constructor() {
    super(nothing)
  }

  enter(studentId: string, entry: MarkEntry): void {
    const before = this.state.entries.get(studentId)
    const entries = new Map(this.state.entries).set(studentId, {...before, isOfRest: false, ...entry})
    this.emit({entries})
  }

  /** Marks as present whom nobody has marked. */
  enterRest(studentIds: readonly string[]): void {
    const rest = studentIds.map(id => [id, {status: 'PRESENT', isOfRest: true}] as const)
    this.emit({entries: new Map([...this.state.entries, ...rest])})
  }

  /** What had been entered earlier. */
  restore(entries: readonly (readonly [studentId: string, MarkEntry])[]): void {
    this.emit({entries: new Map(entries), isOverdue: true})
  }

  /** What the school has refused will not do better later. */
  noteFailure(isRefused: boolean): void {
    this.emit({isOverdue: !isRefused})
  }

  /** After a submission: what was not stored is still to be sent. */
  keep(unsavedStudentIds: readonly string[]): void {
    const kept = [...this.state.entries].filter(([id]) => unsavedStudentIds.includes(id))
    const isOverdue = kept.length > 0
    this.emit({entries: new Map(kept), unsavedStudentIds: new Set(unsavedStudentIds), isOverdue})
  }

  /**
   * What the school has by now is no longer to be sent: a colleague may correct it later. Nor is a child present with
   * the rest whose excuse came after them, on a slow line or from its parents just now.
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
