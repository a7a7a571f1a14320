import type {MarkEntries, MarkEntry} from '#/features/attendance/marking'
import {StateHolder} from '#/state/StateHolder'

interface Entered {
  readonly entries: MarkEntries
  /** The students whose mark the last submission did not store. */
  readonly notSaved: ReadonlySet<string>
}

const nothing: Entered = {entries: new Map(), notSaved: new Set()}

/** What was marked on this page and is not sent yet. Each row follows its own alone, so that a tap redraws one. */
export class MarkEntriesCubit extends StateHolder<Entered> {
  constructor() {
    super(nothing)
  }

  enter(studentIds: readonly string[], entry: MarkEntry): void {
    const entries = new Map(this.state.entries)
    for (const id of studentIds) entries.set(id, {...entries.get(id), ...entry})
    this.emit({entries})
  }

  /** After a submission: what was not stored is still to be sent. */
  keep(notSaved: readonly string[]): void {
    const kept = [...this.state.entries].filter(([id]) => notSaved.includes(id))
    this.emit({entries: new Map(kept), notSaved: new Set(notSaved)})
  }

  clear(): void {
    this.emit(nothing)
  }
}
