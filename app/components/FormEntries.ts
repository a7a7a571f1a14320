import {Unsent} from '#/session/Unsent'
import {sealed} from '#/session/unsentShelf'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import {equalValues} from '#/state/equalValues'

/** A field as it was drawn last. */
interface DrawnField {
  readonly value: unknown
  /** Enters a value there as its user does. */
  readonly enter: (value: never) => void
}

/** Which form it is, and of what. */
export type FormPlace = readonly [tag: string, id: string | undefined]
type Entries = readonly (readonly [field: FieldMeaning, value: unknown])[]

/**
 * What a field's name says in any language: for each of its parts the texts that it may be. Whoever signs in again may
 * have chosen another language.
 */
type FieldMeaning = readonly (readonly string[])[]

function meaningOf(name: string): FieldMeaning {
  const keys = service(LanguageCubit).state.keysOf(name)
  if (keys.length > 0) return [keys]
  const parts = joints.map(joint => name.split(joint)).find(({length}) => length > 1)
  return parts ? parts.flatMap(meaningOf) : [[name]]
}

/** Where names are put together: a question, a field's row, what else tells it apart, its unit. */
const joints = [/\?$/, /: /, /, /, / \(|\)$/]

const isSameField = (one: FieldMeaning, other: FieldMeaning) =>
  one.length === other.length && one.every((keys, index) => keys.some(key => other[index]!.includes(key)))

const unsentForms = new Unsent<FormPlace, Entries>('form', 30, sealed)

/** The forms on the screen, by their places. */
const drawn = new Map<string, FormEntries>()

/**
 * What the user has changed in the fields of a form. If the session or the program ends, or saving fails after the
 * form was left, it is entered anew when the form is opened again, field by field: what others have changed in the
 * record stays.
 */
export class FormEntries {
  readonly #unsent
  readonly #fields = new Map<string, DrawnField>()
  /** What stood in the fields that the user has changed. */
  readonly #before = new Map<string, unknown>()
  /** What is still to be entered anew. */
  #missing: Entries
  /** What stood in the other fields when one was entered anew, which may have emptied them. */
  readonly #held = new Map<string, unknown>()
  readonly #hidden = new Set<string>()
  #isClosed = false
  /** Saving failed, and the form has not been drawn since: whoever leaves it now is not asked. */
  #isUnsaved = false

  constructor(
    private readonly place: FormPlace,
    /** There is something to `enterNext`. */
    private readonly onFound: () => void,
  ) {
    // One that has been left fades away for a moment; what it held is saved or given up.
    drawn.get(String(place))?.close()
    this.#unsent = unsentForms.open(place)
    this.#missing = this.#unsent.found ?? []
  }

  show(name: string, field: DrawnField, isChanged = false): void {
    const isNew = this.#hidden.delete(name) || !this.#fields.has(name)
    if (isNew && (this.#held.has(name) || this.#missingOf(name))) this.onFound()
    if (isChanged && !this.#before.has(name)) this.note(name)
    if (!equalValues(this.#fields.get(name)?.value, field.value)) this.#putLast(name)
    this.#fields.set(name, field)
    if (!this.#isClosed) drawn.set(String(this.place), this)
    if (this.#before.has(name)) this.#unsent.keep(() => this.#changed())
  }

  /** The field is no longer drawn. What was typed there counts all the same. */
  hide(name: string): void {
    this.#hidden.add(name)
  }

  /** The user is about to change a field. */
  note(name: string): void {
    this.#held.clear()
    this.#begin(name)
  }

  #begin(name: string): void {
    const missing = this.#missingOf(name)
    if (missing) this.#missing = this.#missing.filter(entry => entry !== missing)
    if (!this.#before.has(name)) this.#before.set(name, this.#fields.get(name)?.value)
  }

  /** The school may have got what is entered anew. */
  get mayHaveArrived(): boolean {
    return this.#unsent.mayHaveArrived
  }

  /** Enters one value and answers with its field's name. The form has to be drawn with it before the next one. */
  enterNext(): string | undefined {
    for (const [meaning, value] of this.#missing) {
      const [name, field] = [...this.#fields].find(([name]) => isSameField(meaning, meaningOf(name))) ?? []
      if (!name || !field || this.#hidden.has(name)) continue
      this.#begin(name)
      if (equalValues(field.value, value)) continue
      this.#holdOthers(name)
      field.enter(value as never)
      return name
    }
    for (const [name, value] of this.#held) {
      if (this.#hidden.has(name)) continue
      this.#held.delete(name)
      const field = this.#fields.get(name)!
      if (equalValues(field.value, value)) continue
      field.enter(value as never)
      return name
    }
    return undefined
  }

  /** A field whose choices had to be loaded is drawn late, when others have long been entered. */
  #holdOthers(name: string): void {
    for (const other of this.#before.keys()) {
      if (other !== name && !this.#held.has(other)) this.#held.set(other, this.#fields.get(other)?.value)
    }
  }

  /** The fields hold what is saved. */
  settle(): void {
    if (this.#before.size === 0) return
    this.#before.clear()
    this.#unsent.keep(() => this.#changed())
  }

  /** Whoever saves leaves the form; if it is still there afterwards, something was found missing. */
  async save(save: () => Promise<unknown>): Promise<unknown> {
    try {
      return await this.#unsent.send(save, () => this.#isClosed)
    } catch (error) {
      this.#isUnsaved = true
      throw error
    }
  }

  /** Its user sees that saving has failed, and is asked before the form is left. */
  noteSeen(): void {
    this.#isUnsaved = false
  }

  close(): void {
    this.#isClosed = true
    if (drawn.get(String(this.place)) === this) drawn.delete(String(this.place))
    this.#unsent.close(this.#isUnsaved)
  }

  #missingOf(name: string): Entries[number] | undefined {
    if (this.#missing.length === 0) return undefined
    const meaning = meaningOf(name)
    return this.#missing.find(([missing]) => isSameField(missing, meaning))
  }

  /** They are entered anew in the order in which they were changed: a grade that is chosen empties the section. */
  #putLast(name: string): void {
    if (!this.#before.has(name)) return
    const before = this.#before.get(name)
    this.#before.delete(name)
    this.#before.set(name, before)
  }

  #changed(): Entries | undefined {
    const changed = [...this.#before].flatMap(([name, before]) => {
      const value = this.#fields.get(name)?.value
      return equalValues(value, before) ? [] : [[meaningOf(name), value] as const]
    })
    const entries = [...changed, ...this.#missing]
    return entries.length > 0 ? entries : undefined
  }
}
