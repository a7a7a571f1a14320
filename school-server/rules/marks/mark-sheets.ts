/*
 * Answers queries for one student's results in a term or a year, and for the report of a whole
 * section. The figures come from the results module; the code here settles the period, applies the
 * caller's scope and adds ranks and statistics. In markReport the list of subjects fixes the
 * columns: the cells of every row and the entries of subject_stats follow it by index, so its
 * order must not change between those steps.
 */
import type {Rules} from '../../service/Rules'
import {notFound} from '../../service/refusals'
import type {MarkReportCell, MarkReportSubjectStats, Subject} from '../../service/schema.generated'
import {type Student, studentsOf} from '../academic/classes'
import {studentOfUser, studentScopeOf} from '../people/scope'
import {
  markSheetOf,
  rankAmong,
  type SubjectResult,
  sheetOf,
  subjectOfTerm,
  subjectOfYear,
  subjectsIn,
  termsOfYear,
  yearSheetOf,
} from './results'

export const rules: Rules = {
  queries: {
    markSheet(call, {student_user_id, term_id}) {
      call.requirePermission('MARK_VIEW')
      return markSheetOf(call.school, studentOfUser(call, student_user_id).user_id, term_id)
    },

    yearMarkSheet(call, {student_user_id, academic_year_id}) {
      call.requirePermission('MARK_VIEW')
      return yearSheetOf(call.school, studentOfUser(call, student_user_id).user_id, academic_year_id)
    },

    /** The results of a section, with a cell for each student and subject; there are none without a section. */
    markReport(call, {input}) {
      call.requirePermission('MARK_VIEW')
      const {school} = call
      const section = input.section_id ? school.Section.get(input.section_id) : null
      // A section outside the caller's scope is answered as not found, not as forbidden.
      if (section && !studentScopeOf(call)({section_id: section.id, grade_id: section.grade_id}))
        throw notFound()
      // A term_id takes precedence, and the year is then not looked up. If neither gives a period,
      // the current term is used; without one, terms stays empty and each overall percentage is
      // null.
      const year = input.term_id ? undefined : school.AcademicYear.find(input.academic_year_id)
      const term = year ? undefined : (school.Term.find(input.term_id) ?? school.currentTerm)
      const terms = term ? [term] : year ? termsOfYear(school, year.id) : []
      const period = term ? {term_id: term.id} : year && {academic_year_id: year.id}
      // A subject taught in two terms must give one column. The set compares objects by identity,
      // so this relies on subjectsIn returning the same object for the same subject.
      const subjects = section
        ? [...new Set(terms.flatMap(({id}) => subjectsIn(school, section.grade_id, id)))]
        : []
      const students = section ? studentsOf(school, {section_id: section.id}) : []
      const resultOf = (student: Student, subject: Subject): SubjectResult & {readonly subject: Subject} =>
        term
          ? subjectOfTerm(school, student, subject, term.id)
          : subjectOfYear(school, student, subject, terms)
      const rows = students.map(student => {
        const results = subjects.map(subject => resultOf(student, subject))
        return {
          student_user_id: student.user_id,
          student: school.User.get(student.user_id),
          // The sheet also counts subjects of another class from which the student came.
          overall_percentage: period ? sheetOf(school, student.user_id, period).overall_percentage : null,
          cells: results.map(result => ({subject_id: result.subject.id, ...result})),
        }
      })
      // A rank needs the percentages of the whole section, so it is added in a second pass, once
      // all rows exist.
      const percentages = rows.map(({overall_percentage}) => overall_percentage)
      // A row without a rank sorts as if it came after the last one: among three rows it counts as
      // 4.
      return {
        term: term ?? null,
        academic_year: school.AcademicYear.find((term ?? terms[0])?.academic_year_id) ?? null,
        terms,
        section,
        subjects,
        rows: rows
          .map(row => ({
            ...row,
            rank: rankAmong(percentages, row.overall_percentage),
            subjects_passed: row.cells.filter(({passed}) => passed === true).length,
            subjects_failed: row.cells.filter(({passed}) => passed === false).length,
          }))
          .sort((one, other) => (one.rank ?? rows.length + 1) - (other.rank ?? rows.length + 1)),
        subject_stats: subjects.map((subject, index) =>
          statsOf(
            subject,
            rows.map(({cells}) => cells[index]!),
          ),
        ),
      }
    },
  },
}

/** The highest and the lowest are marks, in the subject's own scale. */
function statsOf(subject: Subject, cells: readonly MarkReportCell[]): MarkReportSubjectStats {
  // Missing values are left out and do not lower the average, whereas a real 0 stays in, because
  // ?? replaces only null and undefined.
  const percentages = cells.flatMap(({percentage}) => percentage ?? [])
  const scores = cells.flatMap(({final_score}) => final_score ?? [])
  const sum = percentages.reduce((total, percentage) => total + percentage, 0)
  // The average is rounded to two decimals: a sum of 155 over 3 gives 5167 ÷ 100 = 51.67. Without
  // scores the extremes are null, since Math.max of nothing would be -Infinity. A cell whose
  // passed is null counts neither as a pass nor as a failure.
  return {
    subject_id: subject.id,
    subject,
    average_percentage: percentages.length > 0 ? Math.round((100 * sum) / percentages.length) / 100 : null,
    highest: scores.length > 0 ? Math.max(...scores) : null,
    lowest: scores.length > 0 ? Math.min(...scores) : null,
    pass_count: cells.filter(({passed}) => passed === true).length,
    fail_count: cells.filter(({passed}) => passed === false).length,
    ungraded_count: cells.filter(({graded_count}) => graded_count === 0).length,
    incomplete_count: cells.filter(({is_complete}) => is_complete === false).length,
  }
}
