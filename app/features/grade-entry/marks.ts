import {formatScore} from '#/components/format/formatScore'
import type {GradeSaveRow, StudentGradeRecord} from '#/features/grade-entry/records'
import {toAsciiDigits} from '#/session/phone'
import {translate} from '#/shell/texts/translate'

/** A student whose mark can be entered. */
export interface MarkRow {
  readonly id: string
  readonly name: string
}

export type SavedMark = Pick<StudentGradeRecord, 'student_user_id' | 'numeric_score' | 'descriptive_level_id'>
export type SavedMarks = ReadonlyMap<string, SavedMark>

/** Unsaved marks, by student: a typed score, or the id of a level. Empty where the mark was taken away. */
export type Entries = ReadonlyMap<string, string>

export const marksByStudent = (grades: readonly SavedMark[]): SavedMarks =>
  new Map(grades.map(grade => [grade.student_user_id, grade]))

/** A typed score, with the digits and the decimal point of saved marks. */
export const typedScore = (typed: string): string => toAsciiDigits(typed).replace(/[٫,،]/g, '.')

/** The score in a field's text; undefined when it is none. */
export const readScore = (text: string): number | undefined =>
  /^(\d+\.?\d*|\.\d+)$/.test(text.trim()) ? Number(text) : undefined

type ScoreProblem = 'noNumber' | 'outOfRange'

/** Why a text cannot be a mark. */
export function scoreProblem(text: string, max: number | undefined): ScoreProblem | undefined {
  if (!text.trim()) return undefined
  const score = readScore(text)
  if (score === undefined) return 'noNumber'
  return max !== undefined && score > max ? 'outOfRange' : undefined
}

/** A saved mark as its field shows it: in full, since a rounded one would be taken for another. */
export const textOfMark = (mark: SavedMark | undefined): string => String(mark?.numeric_score ?? '')

/** Why nothing can be saved yet, and the student whose mark it is. */
interface MarkProblem {
  readonly row: MarkRow
  readonly reason: ScoreProblem
}

export const scoreProblemText = (reason: ScoreProblem, {name}: MarkRow, max: number | undefined): string =>
  reason === 'noNumber'
    ? translate('Invalid score for {name}', {name})
    : translate('Score must be between {min} and {max}', {min: 0, max: formatScore(max ?? 0)})

interface Sheet {
  readonly rows: readonly MarkRow[]
  readonly entries: Entries
  readonly saved: SavedMarks
  readonly max?: number | undefined
  /** The subject is marked in levels. */
  readonly isDescriptive: boolean
}

/** The marks to save, and their problems: with a problem nothing is saved. */
export function changesOf(sheet: Sheet): {
  readonly changes: readonly GradeSaveRow[]
  readonly problems: readonly MarkProblem[]
} {
  const changes: GradeSaveRow[] = []
  const problems: MarkProblem[] = []
  for (const row of sheet.rows) {
    const entry = sheet.entries.get(row.id)?.trim()
    if (entry === undefined) continue
    const saved = sheet.saved.get(row.id)
    const student_user_id = row.id
    if (entry === '') {
      if (saved) changes.push({student_user_id, clear: true})
    } else if (sheet.isDescriptive) {
      if (entry !== saved?.descriptive_level_id) {
        changes.push({student_user_id, descriptive_level_id: entry})
      }
    } else {
      const reason = scoreProblem(entry, sheet.max)
      const score = readScore(entry)!
      if (reason) problems.push({row, reason})
      else if (!isSameScore(score, saved?.numeric_score, 0.0001))
        changes.push({student_user_id, numeric_score: score})
    }
  }
  return {changes, problems}
}

const isSameScore = (score: number, saved: number | null | undefined, difference: number) =>
  typeof saved === 'number' && Math.abs(saved - score) <= difference

export type NamedMarks = readonly (readonly [studentId: string, entry: string, name?: string | undefined])[]

/** A line for each student: the name, and the mark or level. */
export const listMarks = (
  marks: NamedMarks,
  levels: readonly {readonly id: string; readonly label: string}[],
): string =>
  marks
    .map(([_, entry, name]) => `${name ?? '—'}: ${levels.find(({id}) => id === entry)?.label ?? entry}`)
    .join('\n')

/** The students whose change the server has not stored, though it refused nothing. */
export const studentsNotStored = (changes: readonly GradeSaveRow[], stored: SavedMarks): readonly string[] =>
  changes
    .filter(({student_user_id, clear, descriptive_level_id, numeric_score}) => {
      const mark = stored.get(student_user_id)
      if (clear) return mark !== undefined
      if (descriptive_level_id) return mark?.descriptive_level_id !== descriptive_level_id
      return !isSameScore(numeric_score ?? Number.NaN, mark?.numeric_score, 0.00999)
    })
    .map(({student_user_id}) => student_user_id)

/** The server's messages by student, whose place in the sent list it names. */
export function errorsByStudent(
  fieldErrors: {readonly [field: string]: string},
  sent: readonly GradeSaveRow[],
): ReadonlyMap<string, string> {
  const errors = new Map<string, string>()
  for (const [field, message] of Object.entries(fieldErrors)) {
    const place = /^grades\.(\d+)(\.|$)/.exec(field)?.[1]
    const student = place === undefined ? undefined : sent[Number(place)]?.student_user_id
    if (student !== undefined && !errors.has(student)) errors.set(student, message)
  }
  return errors
}

/** How many students have a mark, and the average; undefined when nobody has one. */
export function summaryOf(texts: readonly string[], max: number | undefined) {
  const graded = texts.filter(text => text.trim() !== '').length
  const scores = texts.flatMap(text => (scoreProblem(text, max) ? [] : (readScore(text) ?? [])))
  const sum = scores.reduce((total, score) => total + score, 0)
  return {
    graded,
    ungraded: texts.length - graded,
    average: scores.length > 0 ? sum / scores.length : undefined,
  }
}
