import type {Enumeration, Fields, Kind} from '#/api/Operation'

/** A description made ready for walking over values: the same properties for every form. */
export type Shape = {
  readonly form: 'text' | 'int' | 'float' | 'flag' | 'json' | 'word' | 'record' | 'list'
  readonly nullable: boolean
  /** The fields of a record, with those of its fragments. */
  readonly members: readonly Member[]
  /** The items of a list. */
  readonly element: Shape | undefined
  /** The values that a word may have. */
  readonly enumeration: Enumeration | undefined
}

export type Member = {readonly key: string; readonly shape: Shape}

const plain: Shape = {
  form: 'record',
  nullable: false,
  members: [],
  element: undefined,
  enumeration: undefined,
}
const shapes = new Map<Kind, Shape>()

export function shapeOf(kind: Kind): Shape {
  let shape = shapes.get(kind)
  if (!shape) {
    shape = makeShape(kind)
    shapes.set(kind, shape)
  }
  return shape
}

function makeShape(kind: Kind): Shape {
  if (typeof kind === 'string') {
    const name = /^\w+/.exec(kind)![0]
    // Enumerations alone begin with a capital letter.
    const shape = /^[A-Z]/.test(name) ? {form: 'word', enumeration: name} : {form: name}
    return mark({...plain, ...shape} as Shape, kind.slice(name.length))
  }
  if (!isList(kind)) return {...plain, members: membersOf(kind)}
  const [fields, marks] = kind
  return mark(shapeOf(fields), marks)
}

function mark(shape: Shape, marks: string): Shape {
  for (const sign of marks.match(/\?|\[\]/g) ?? []) {
    shape = sign === '?' ? {...shape, nullable: true} : {...plain, form: 'list', element: shape}
  }
  return shape
}

/** A key that a fragment has already brought keeps its first place. */
function membersOf(fields: Fields): Member[] {
  const members = new Map<string, Member>()
  for (const [key, value] of Object.entries(fields)) {
    const shape = shapeOf(value)
    const found = isFragment(key) ? shape.members : [{key, shape}]
    for (const member of found) if (!members.has(member.key)) members.set(member.key, member)
  }
  return [...members.values()]
}

export const isFragment = (key: string): boolean => key.startsWith('...')

export function isList<Value>(value: Value): value is Extract<Value, readonly unknown[]> {
  return Array.isArray(value)
}
