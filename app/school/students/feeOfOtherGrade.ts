import type {StudentEnrollmentFields} from '#/school/students/fragments.generated'

/** The student's fee, where that is the one of another grade than the student's own. */
export function feeOfOtherGrade({grade_id, tuition_plan}: StudentEnrollmentFields) {
  const paidGradeId = tuition_plan?.template?.grade_id
  return paidGradeId && paidGradeId !== grade_id ? tuition_plan : undefined
}
