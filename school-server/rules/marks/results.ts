import type {School} from '../../service/School'
import type {
  AssessmentSeries,
  DescriptiveScaleLevel,
  MarkSheet,
  MarkSheetEntry,
  MarkSheetSubject,
  StudentGrade,
  Subject,
  Term,
  YearMarkSheet,
  YearMarkSheetSubject,
} from '../../service/schema.generated'
import {type Student, studentIn} from '../academic/classes'

/*
 * All sums of marks, so that sheets, reports and cards agree. A missing mark is left out, and does not count as a zero.
 * A student's class is the one of the marks' year.
 */

export type Period = {readonly term_id: string} | {readonly academic_year_id: string}

/** A student's result in a subject. A subject marked in words has a level, and no percentage. */
export interface SubjectResult {
  readonly percentage: number | null
  readonly final_score: number | null
  readonly passed: boolean | null
  readonly result_level: DescriptiveScaleLevel | null
  readonly graded_count: number
  /** Marks of assessments without a weight. */
  readonly followup_count: number
  /** False when a mark that counts is missing; null when the subject has no assessment that counts. */
  readonly is_complete: boolean | null
}

interface Entry extends MarkSheetEntry {
  /** The reached part of the maximum, from 0 to 1. */
  readonly share: number | undefined
}

const round = (number: number) => Math.round(number * 100) / 100

const mean = (numbers: readonly number[]) =>
  numbers.length > 0 ? numbers.reduce((sum, number) => sum + number, 0) / numbers.length : undefined

/** The subjects of a grade in a term. */
export const subjectsIn = (school: School, grade_id: string | null, term_id: string): readonly Subject[] =>
  school.Subject.where({grade_id: grade_id ?? '', is_active: true}).filter(({term_ids}) =>
    term_ids.includes(term_id),
  )

/** A student's subjects in a term: those of the grade, and others in which the student has marks. */
function subjectsOf(school: School, {user_id, grade_id}: Student, term_id: string): readonly Subject[] {
  const marks = school.StudentGrade.where({student_user_id: user_id, term_id})
  const marked = school.Subject.these(marks.map(({subject_id}) => subject_id))
  return [...new Set([...subjectsIn(school, grade_id, term_id), ...marked])]
}

/** The levels of a subject's scale, the best first, each with its worth in percent. */
function levelsOf({DescriptiveScaleLevel}: School, {descriptive_scale_template_id: template_id}: Subject) {
  const levels = template_id ? DescriptiveScaleLevel.where({template_id}) : []
  return [...levels]
    .sort((one, other) => one.order - other.order)
    .map((level, index) => ({
      level,
      worth: level.numeric_equivalent ?? 100 * (1 - index / Math.max(1, levels.length - 1)),
    }))
}

type Levels = ReturnType<typeof levelsOf>

const nearestLevel = (levels: Levels, share: number | undefined): DescriptiveScaleLevel | null =>
  share === undefined
    ? null
    : (levels.toSorted(
        (one, other) => Math.abs(one.worth - 100 * share) - Math.abs(other.worth - 100 * share),
      )[0]?.level ?? null)

function shareOf({numeric_score, descriptive_level_id}: StudentGrade, max: number, levels: Levels) {
  const worth = levels.find(({level}) => level.id === descriptive_level_id)?.worth
  if (worth !== undefined) return worth / 100
  return numeric_score === null || max <= 0 ? undefined : numeric_score / max
}

/** A student's assessments in a subject and term, with or still without a mark. */
function entriesOf(school: School, student: Student, subject: Subject, term_id: string): readonly Entry[] {
  const levels = levelsOf(school, subject)
  const place = {subject_id: subject.id, term_id}
  const grades = school.StudentGrade.where({student_user_id: student.user_id, ...place})
  const singles = school.Assessment.where(place).filter(
    ({id, series_id, section_id}) =>
      !series_id &&
      (!section_id ||
        section_id === student.section_id ||
        grades.some(({assessment_id}) => assessment_id === id)),
  )
  return [
    ...school.AssessmentSeries.where(place).map(series => seriesEntry(series, grades, levels)),
    ...singles.map((assessment): Entry => {
      const grade = grades.find(({assessment_id}) => assessment_id === assessment.id)
      return {
        assessment,
        numeric_score: grade?.numeric_score ?? null,
        descriptive_level: grade?.descriptive_level ?? null,
        series: null,
        occurrences: [],
        level_counts: [],
        student_grade_id: grade?.id ?? null,
        graded_at: grade?.graded_at ?? null,
        counts_in_average: assessment.weight_percent > 0,
        share: grade && shareOf(grade, assessment.max_score, levels),
      }
    }),
  ]
}

/** A series counts as one assessment, with the average of its sessions. */
function seriesEntry(series: AssessmentSeries, grades: readonly StudentGrade[], levels: Levels): Entry {
  const sessions = grades
    .filter(({assessment}) => assessment.series_id === series.id)
    .sort((one, other) =>
      (one.assessment.occurrence_date ?? '') < (other.assessment.occurrence_date ?? '') ? 1 : -1,
    )
  const share = mean(sessions.flatMap(grade => shareOf(grade, grade.assessment.max_score, levels) ?? []))
  const hasLevels = sessions.some(({descriptive_level_id}) => descriptive_level_id)
  return {
    // A series has all fields of an assessment that the program reads.
    assessment: series as unknown as MarkSheetEntry['assessment'],
    numeric_score: share === undefined || hasLevels ? null : round(share * (series.max_score || 100)),
    descriptive_level: hasLevels ? nearestLevel(levels, share) : null,
    series,
    occurrences: sessions.map(({assessment, numeric_score, descriptive_level, graded_at}) => ({
      assessment_id: assessment.id,
      date: assessment.occurrence_date,
      numeric_score,
      max_score: assessment.max_score,
      graded_at,
      descriptive_level,
    })),
    level_counts: levels
      .map(({level}) => ({
        level,
        count: sessions.filter(({descriptive_level_id}) => descriptive_level_id === level.id).length,
      }))
      .filter(({count}) => count > 0),
    student_grade_id: null,
    graded_at: sessions[0]?.graded_at ?? null,
    counts_in_average: series.weight_percent > 0,
    share,
  }
}

/** Σ(share × weight) ÷ Σ(weights) of what has a mark, in the subject's own scale. */
export function subjectOfTerm(
  school: School,
  student: Student,
  subject: Subject,
  term_id: string,
): MarkSheetSubject & SubjectResult {
  const entries = entriesOf(school, student, subject, term_id)
  const counted = entries.filter(({counts_in_average}) => counts_in_average)
  const marked = counted.filter(({share}) => share !== undefined)
  const weights = marked.reduce((sum, {assessment}) => sum + assessment.weight_percent, 0)
  const reached = marked.reduce((sum, {share, assessment}) => sum + share! * assessment.weight_percent, 0)
  const scores = entries.filter(({numeric_score}) => numeric_score !== null)
  return {
    subject,
    entries,
    total_score: round(scores.reduce((sum, {numeric_score}) => sum + numeric_score!, 0)),
    total_max: round(scores.reduce((sum, {assessment}) => sum + assessment.max_score, 0)),
    ...resultOf(school, subject, weights > 0 ? reached / weights : undefined),
    graded_count: marked.length,
    followup_count: entries.filter(({counts_in_average, share}) => !counts_in_average && share !== undefined)
      .length,
    // In a series, the student's turn may still come.
    is_complete:
      counted.length > 0 ? counted.every(({series, share}) => series || share !== undefined) : null,
  }
}

function resultOf(school: School, subject: Subject, share: number | undefined) {
  if (subject.grading_method === 'DESCRIPTIVE') {
    const result_level = nearestLevel(levelsOf(school, subject), share)
    return {percentage: null, final_score: null, passed: result_level?.is_passing ?? null, result_level}
  }
  if (share === undefined) return {percentage: null, final_score: null, passed: null, result_level: null}
  const final_score = round(share * (subject.max_grade ?? 100))
  return {
    percentage: round(100 * share),
    final_score,
    passed: subject.passing_grade === null ? null : final_score >= subject.passing_grade,
    result_level: null,
  }
}

/** Each subject counts by its maximum. */
function overallOf(subjects: readonly {readonly subject: Subject; readonly final_score: number | null}[]) {
  const graded = subjects.filter(({final_score}) => final_score !== null)
  const total_score = round(graded.reduce((sum, {final_score}) => sum + final_score!, 0))
  const total_max = graded.reduce((sum, {subject}) => sum + (subject.max_grade ?? 100), 0)
  const overall_percentage = total_max > 0 ? round((100 * total_score) / total_max) : null
  return {total_score, total_max, overall_percentage}
}

interface Completeness {
  /** Subjects in which a mark that counts is missing. */
  readonly missing_subject_count: number
}

export function markSheetOf(school: School, user_id: string, term_id: string): MarkSheet & Completeness {
  const term = school.Term.get(term_id)
  const student = studentIn(school, user_id, term.academic_year_id)
  const subjects = subjectsOf(school, student, term_id).map(subject =>
    subjectOfTerm(school, student, subject, term_id),
  )
  return {
    ...overallOf(subjects),
    term,
    subjects,
    missing_subject_count: subjects.filter(({is_complete}) => is_complete === false).length,
  }
}

/** A subject's year is the average of its terms. */
export function subjectOfYear(
  school: School,
  student: Student,
  subject: Subject,
  terms: readonly Term[],
): YearMarkSheetSubject & SubjectResult {
  const ofTerms = terms.map(term => {
    const is_taught = subject.term_ids.includes(term.id)
    return {term, is_taught, ...subjectOfTerm(school, student, subject, term.id)}
  })
  const worthOf = new Map(levelsOf(school, subject).map(({level, worth}) => [level.id, worth]))
  const shares = ofTerms.flatMap(({percentage, result_level}) => {
    const worth = result_level ? worthOf.get(result_level.id) : percentage
    return worth == null ? [] : worth / 100
  })
  const missing = ofTerms.filter(
    ({graded_count, is_complete, is_taught}) => is_taught && (graded_count === 0 || is_complete === false),
  )
  return {
    subject,
    terms: ofTerms,
    ...resultOf(school, subject, mean(shares)),
    missing_term_ids: missing.map(({term}) => term.id),
    is_complete: missing.length === 0,
    graded_count: ofTerms.reduce((sum, {graded_count}) => sum + graded_count, 0),
    followup_count: ofTerms.reduce((sum, {followup_count}) => sum + followup_count, 0),
  }
}

export const termsOfYear = ({Term}: School, academic_year_id: string): readonly Term[] =>
  Term.where({academic_year_id}).toSorted((one, other) => (one.start_date < other.start_date ? -1 : 1))

export function yearSheetOf(
  school: School,
  user_id: string,
  academic_year_id: string,
): YearMarkSheet & Completeness {
  const student = studentIn(school, user_id, academic_year_id)
  const terms = termsOfYear(school, academic_year_id)
  const taught = [...new Set(terms.flatMap(({id}) => subjectsOf(school, student, id)))]
  const subjects = taught.map(subject => subjectOfYear(school, student, subject, terms))
  const missing_subject_count = subjects.filter(({is_complete}) => !is_complete).length
  return {
    academic_year: school.AcademicYear.get(academic_year_id),
    terms,
    overall_percentage: overallOf(subjects).overall_percentage,
    is_complete: missing_subject_count === 0,
    missing_subject_count,
    term_overall: terms.map(term => ({
      term,
      overall_percentage: markSheetOf(school, user_id, term.id).overall_percentage,
    })),
    subjects,
  }
}

export const sheetOf = (school: School, user_id: string, period: Period) =>
  'term_id' in period
    ? markSheetOf(school, user_id, period.term_id)
    : yearSheetOf(school, user_id, period.academic_year_id)

/** Equal averages share a place, and the next place stays empty. */
export function rankAmong(percentages: readonly (number | null)[], own: number | null): number | null {
  return own === null ? null : 1 + percentages.filter(other => other !== null && other > own).length
}
