const identifier = /^(\d+|[0-9a-f-]{16,})$/

/** Words in a path, and the category that they speak of; the first that fits counts. */
const categories: readonly [RegExp, string][] = [
  [/attendance/, 'ATTENDANCE'],
  [/behavior/, 'BEHAVIOR'],
  [/feedback/, 'FEEDBACK'],
  [/fee|tuition/, 'FEES'],
  [/report/, 'REPORT_CARD'],
  [/grade|mark/, 'GRADE'],
  [/message|conversation/, 'MESSAGE'],
  [/excuse|absence/, 'EXCUSE'],
  [/exam/, 'EXAM'],
  [/schedule|timetable/, 'SCHEDULE'],
  [/galler/, 'GALLERY'],
  [/profile|account/, 'ACCOUNT'],
  [/bus|transport|trip/, 'BUS'],
]

/** The notification category that an old or mistyped location was most likely about. */
export function guessCategoryFromPath(path: string): string | undefined {
  const segments = path.toLowerCase().split('/')
  const words = segments.filter(segment => !identifier.test(segment)).join('/')
  return categories.find(([sign]) => sign.test(words))?.[1]
}
