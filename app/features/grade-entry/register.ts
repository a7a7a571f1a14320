import type {GradeEntryBloc, MarkedAs} from '#/features/grade-entry/GradeEntryBloc'
import {type MarkRow, marksByStudent, type SavedMarks, textOfMark} from '#/features/grade-entry/marks'
import type {SessionRosterRow} from '#/features/grade-entry/records'
import {studentDisplayName} from '#/school/students/records'
import {fullNameOf} from '#/session/fullNameOf'

export interface GradeEntryRow extends MarkRow {
  readonly studentNumber?: string | null | undefined
  /** The student's row in a series. */
  readonly roster?: SessionRosterRow
}

/** The students of a section with their marks in one assessment, or on one day of a series. */
export interface Register {
  readonly markedAs: MarkedAs
  readonly rows: readonly GradeEntryRow[]
  readonly saved: SavedMarks
  readonly max: number | undefined
  readonly isDescriptive: boolean
}

/** A student's saved mark as its field shows it. */
export function savedText({saved, isDescriptive}: Register, studentId: string): string {
  const mark = saved.get(studentId)
  return isDescriptive ? (mark?.descriptive_level_id ?? '') : textOfMark(mark)
}

/** The chosen assessment; without a date, a series' session is the school's today. */
interface Selection {
  readonly assessmentId?: string
  readonly seriesId?: string
  readonly date?: string | undefined
}

/** Undefined until all of it is loaded; `hasMarks` says whether the marks of a single assessment are. */
export function registerOf(
  state: GradeEntryBloc['state'],
  {assessmentId, seriesId, date}: Selection,
  hasMarks: boolean,
): Register | undefined {
  const {subject, students, assessments, grades, session} = state
  const isDescriptive = subject?.grading_method === 'DESCRIPTIVE'
  if (assessmentId) {
    if (state.assessmentId !== assessmentId || !hasMarks) return undefined
    return {
      markedAs: assessmentId,
      rows: students.map(student => ({
        id: student.user_id,
        name: studentDisplayName(student),
        studentNumber: student.student_number,
      })),
      saved: marksByStudent(grades),
      max: assessments.find(({id}) => id === assessmentId)?.max_score,
      isDescriptive,
    }
  }
  const isShown = session?.series.id === seriesId && (date ? session?.date === date : session?.is_today)
  if (!session || !isShown) return undefined
  return {
    markedAs: {series_id: session.series.id, section_id: session.section_id, date: session.date},
    rows: session.roster.map(roster => ({
      id: roster.student_user_id,
      name: (roster.student && fullNameOf(roster.student)) || '—',
      studentNumber: students.find(({user_id}) => user_id === roster.student_user_id)?.student_number,
      roster,
    })),
    saved: marksByStudent(session.grades),
    // The day keeps the series' maximum of that time.
    max: (session.occurrence ?? session.series).max_score || undefined,
    isDescriptive,
  }
}
