/** The record that a page was opened with: a student, a conversation. */
export const recordIn = <Content extends object>(extra: unknown): Content | undefined =>
  typeof extra === 'object' && extra !== null ? (extra as Content) : undefined

/** The arguments of a page that cannot do without those named. A text by itself is the first of them. */
export const argumentsWith =
  <Arguments extends {readonly [name: string]: unknown}>(...names: readonly (keyof Arguments & string)[]) =>
  (extra: unknown): Arguments | undefined => {
    const given =
      typeof extra === 'string' ? {[names[0]!]: extra} : recordIn<{[name: string]: unknown}>(extra)
    return given && names.every(name => given[name]) ? (given as Arguments) : undefined
  }

/** What is left of a page's argument after a reload. */
export interface Ids {
  readonly [name: string]: string
}

const isKept = (name: string) => name !== 'custom_id' && /^(id|type)$|_id$|(Id|Role)$/.test(name)

/**
 * The ids in a page's argument, a type and a role: nothing else may stay in the browser, nor does `custom_id`, which
 * people type. A record in it leaves its own.
 */
export function idsIn(extra: unknown): string | Ids | undefined {
  if (typeof extra === 'string') return extra
  const ids = Object.entries(recordIn(extra) ?? {}).flatMap(([name, value]: [string, unknown]) => {
    if (typeof value === 'string') return isKept(name) ? [[name, value]] : []
    const {id} = recordIn<{readonly id?: unknown}>(value) ?? {}
    return typeof id === 'string' ? [[`${name}Id`, id]] : []
  })
  return ids.length > 0 ? Object.fromEntries(ids) : undefined
}

/** The id, or another text, that a page was opened with. */
export const textIn = (extra: unknown): string | undefined => (typeof extra === 'string' ? extra : undefined)
