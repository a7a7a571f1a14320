import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {showSubjectPickerSheet} from '#/school/subjects/showSubjectPickerSheet'
import {pickSubjectFromAssignments, type SubjectOfGrade} from '#/school/subjects/teacherSubjects'
import type {TeacherAssignmentItem} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import type {PageScope} from '#/state/useHolder'

interface SubjectWithGradeOptions {
  /** A teacher's classes: then only their subjects are offered. */
  assignments?: readonly TeacherAssignmentItem[]
  /** Leaves out subjects that are not taught in the present term. */
  currentTermOnly?: boolean
}

/** Lets the user pick a grade and then one of its subjects; undefined when a sheet is left. */
export async function pickSubjectWithGrade(
  page: PageScope,
  {assignments, currentTermOnly = false}: SubjectWithGradeOptions = {},
): Promise<SubjectOfGrade | undefined> {
  if (assignments) return pickSubjectFromAssignments(page, assignments)
  const grade = await showGradePickerSheet(page)
  const subject = grade && (await showSubjectPickerSheet(page, {gradeId: grade.id, currentTermOnly}))
  return subject && {gradeId: grade.id, gradeName: grade.name, subject}
}
