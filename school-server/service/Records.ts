import type {Clock} from './Clock'
import {notFound} from './refusals'

export type Stored<T> = T & {readonly id: string}

type Values<T> = {readonly [Field in keyof Stored<T>]?: Stored<T>[Field] | undefined}

type Changes<T> = {readonly [Field in keyof Stored<T>]?: Stored<T>[Field] | null | undefined}

/** The fields' values to look for. An absent or null value matches every record, as in the filters of lists. */
type Filter<T> = {readonly [Field in keyof T]?: T[Field] | null | undefined}

/** All records of one type in one school, in the order in which they were added. */
export class Records<T> {
  private readonly byId = new Map<string, Stored<T>>()
  private readonly removed = new Map<string, Stored<T>>()
  private readonly groups = new Map<keyof T, Map<unknown, Stored<T>[]>>()

  constructor(
    private readonly shape: {readonly empty: Record<string, unknown>; readonly prototype: object},
    private readonly clock: Clock,
    private readonly newId: () => string,
  ) {}

  get all(): readonly Stored<T>[] {
    return [...this.byId.values()]
  }

  get size(): number {
    return this.byId.size
  }

  find(id: string | null | undefined): Stored<T> | undefined {
    return id ? this.byId.get(id) : undefined
  }

  /** Also finds a removed record: a payment keeps the person who took it. */
  findEver(id: string): Stored<T> | undefined {
    return this.find(id) ?? this.removed.get(id)
  }

  get(id: string): Stored<T> {
    const record = this.byId.get(id)
    if (!record) throw notFound()
    return record
  }

  /** The records of a list of ids; ids of removed records are passed over. */
  these(ids: readonly string[] | null | undefined): readonly Stored<T>[] {
    return (ids ?? []).flatMap(id => this.byId.get(id) ?? [])
  }

  where(filter: Filter<T> | null | undefined): readonly Stored<T>[] {
    const wanted = entriesOf(filter ?? ({} as Filter<T>)).filter(
      ([, value]) => value !== undefined && value !== null,
    )
    const key = wanted.find(([field]) => String(field).endsWith('_id') && !(field in this.shape.prototype))
    const records = key ? (this.groupedBy(key[0]).get(key[1]) ?? []) : this.all
    const rest = wanted.filter(entry => entry !== key)
    return records.filter(record => rest.every(([field, value]) => record[field] === value))
  }

  count(filter: Filter<T>): number {
    return this.where(filter).length
  }

  /** Values that are no fields, such as an input's `whole_year`, are left out. */
  add(values: Values<T>): Stored<T> {
    const now = this.clock.instant()
    const record: Stored<T> = Object.assign(Object.create(this.shape.prototype), this.shape.empty)
    assignPresent(record, {created_at: now, updated_at: now, id: values.id ?? this.newId()})
    assignPresent(record, Object.fromEntries(Object.entries(values).filter(([field]) => field in record)))
    this.byId.set(record.id, record)
    for (const [field, group] of this.groups) addTo(group, record[field], record)
    return record
  }

  /**
   * An absent value leaves its field as it is; null empties the field, unless the schema requires a value. Values that
   * are no fields, such as an input's `clear_logo`, are left out. A given `updated_at` stays: readers see no change
   * then.
   */
  change(record: Stored<T> & object, values: Changes<T>): Stored<T> {
    const changes = Object.entries(values).filter(
      ([field, value]) => field in record && (value !== null || this.shape.empty[field] === null),
    )
    // Only the groups by a changed field are out of date.
    for (const [field] of changes) this.groups.delete(field as keyof T)
    assignPresent(record, {updated_at: this.clock.instant(), ...Object.fromEntries(changes)})
    return record
  }

  /** Returns a copy that keeps its linked records, since these may be removed next. */
  remove(record: Stored<T>): Stored<T> {
    const last = {...record}
    for (const field of Object.getOwnPropertyNames(this.shape.prototype) as (keyof T)[])
      last[field] = record[field]
    this.takeOut(record)
    return last
  }

  removeWhere(filter: Filter<T>) {
    for (const record of this.where(filter)) this.takeOut(record)
  }

  private takeOut(record: Stored<T>) {
    this.byId.delete(record.id)
    this.removed.set(record.id, record)
    this.groups.clear()
  }

  /** Keeps the records by one field's value, so that looking for a section's students does not read all students. */
  private groupedBy(field: keyof T) {
    let group = this.groups.get(field)
    if (!group) {
      group = new Map()
      for (const record of this.byId.values()) addTo(group, record[field], record)
      this.groups.set(field, group)
    }
    return group
  }
}

function addTo<T>(group: Map<unknown, T[]>, key: unknown, record: T) {
  const records = group.get(key)
  if (records) records.push(record)
  else group.set(key, [record])
}

const entriesOf = <T extends object>(values: T) => Object.entries(values) as [keyof T, T[keyof T]][]

function assignPresent(record: object, values: object) {
  for (const [field, value] of Object.entries(values)) {
    if (value !== undefined) (record as Record<string, unknown>)[field] = value
  }
}
