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

/** The id, or another text, that a page was opened with. */
export const textIn = (extra: unknown): string | undefined => (typeof extra === 'string' ? extra : undefined)
