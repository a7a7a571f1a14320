import type {Entries, MarkRow, NamedMarks} from '#/features/grade-entry/marks'
import {StateHolder} from '#/state/StateHolder'

interface GradeEntriesState {
  readonly entries: Entries
  /** The problem of a student's mark, in words. */
  readonly errors: ReadonlyMap<string, string>
  /** The students whose mark the last save did not store. */
  readonly unsavedStudentIds: ReadonlySet<string>
  /** The marks could not be sent, now or earlier, and shall be later. */
  readonly isOverdue: boolean
}

const nothing: GradeEntriesState = {
  entries: new Map(),
  errors: new Map(),
  unsavedStudentIds: new Set(),
  isOverdue: false,
}

/**
 * The marks that were entered on this page and are not saved. Each row reads its own alone, so that a key redraws one
 * row and not the class.
 */
export class GradeEntriesCubit extends StateHolder<GradeEntriesState> {
  /** A student may leave the class before the mark is saved. */
  readonly #names = new Map<string, string | undefined>()

  constructor() {
    super(nothing)
  }

  enter({id: studentId, name}: MarkRow, text: string): void {
    const {entries, errors} = this.state
    this.#names.set(studentId, name)
    this.emit({entries: new Map(entries).set(studentId, text), errors: without(errors, studentId)})
  }

  /** Puts back marks that were entered earlier. */
  restore(entries: NamedMarks): void {
    for (const [id, _, name] of entries) if (name) this.#names.set(id, name)
    this.emit({entries: new Map(entries.map(([id, text]) => [id, text])), isOverdue: true})
  }

  named(): NamedMarks {
    return [...this.state.entries].map(([id, text]) => [id, text, this.#names.get(id)])
  }

  /** Marks that the school has refused would be refused again. */
  noteFailure(isRefused: boolean): void {
    this.emit({isOverdue: !isRefused})
  }

  /** Forgets marks that the school has by now: a colleague may correct them later. */
  forgetStored(textOf: (studentId: string) => string): void {
    const left = [...this.state.entries].filter(([id, text]) => text !== textOf(id))
    if (left.length < this.state.entries.size) this.emit({entries: new Map(left)})
  }

  warn(studentId: string, message: string): void {
    this.emit({errors: new Map(this.state.errors).set(studentId, message)})
  }

  /** After a save, only marks that were not stored, or were entered meanwhile, are still to be saved. */
  keep(unsavedStudentIds: readonly string[], sent: Entries): void {
    const kept = [...this.state.entries].filter(
      ([id, text]) => unsavedStudentIds.includes(id) || sent.get(id) !== text,
    )
    this.emit({...nothing, entries: new Map(kept), unsavedStudentIds: new Set(unsavedStudentIds)})
  }

  refuse(errors: ReadonlyMap<string, string>): void {
    this.emit({errors, unsavedStudentIds: new Set(errors.keys())})
  }

  clear(): void {
    this.emit(nothing)
  }
}

function without(errors: ReadonlyMap<string, string>, studentId: string): ReadonlyMap<string, string> {
  if (!errors.has(studentId)) return errors
  const rest = new Map(errors)
  rest.delete(studentId)
  return rest
}
