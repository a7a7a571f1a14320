import type {Fields, Fragment, Kind, Words} from '#/api/Operation'

/** A description made ready for walking over values: the same properties for every form. */
export type Shape = {
  readonly form: 'text' | 'int' | 'float' | 'flag' | 'json' | 'word' | 'record' | 'list'
  readonly nullable: boolean
  /** Of a record; those of its fragments stand in their place. */
  readonly members: readonly Member[]
  /** Of a list. */
  readonly element: Shape | undefined
  /** Those of an enumeration that are known. */
  readonly words: Words
}

export type Member = {readonly key: string; readonly shape: Shape}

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
  const empty: Shape = {form: 'record', nullable: false, members: [], element: undefined, words: []}
  if (typeof kind === 'string') {
    const form = /^\w+/.exec(kind)![0]
    return mark({...empty, form: form as Shape['form']}, kind.slice(form.length))
  }
  if (!isList(kind)) return {...empty, members: membersOf(kind)}
  const [of, marks] = kind
  return mark(isList(of) ? {...empty, form: 'word', words: of} : shapeOf(of), marks)
}

function mark(shape: Shape, marks: string): Shape {
  for (const sign of marks.match(/\?|\[\]/g) ?? []) {
    shape =
      sign === '?'
        ? {...shape, nullable: true}
        : {form: 'list', nullable: false, members: [], element: shape, words: []}
  }
  return shape
}

/** A key that a fragment has already brought keeps its first place. */
function membersOf(fields: Fields): Member[] {
  const members = new Map<string, Member>()
  for (const [key, value] of Object.entries(fields)) {
    const found = isFragment(key, value) ? shapeOf(value.fields).members : [{key, shape: shapeOf(value)}]
    for (const member of found) if (!members.has(member.key)) members.set(member.key, member)
  }
  return [...members.values()]
}

export function isFragment(key: string, value: Fields[string]): value is Fragment {
  return key.startsWith('...')
}

export function isList<Value>(value: Value): value is Extract<Value, readonly unknown[]> {
  return Array.isArray(value)
}
