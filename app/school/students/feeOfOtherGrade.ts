import type {StudentEnrollmentFields} from '#/school/students/fragments.generated'

/** What a student has to pay, where that is the fee of another grade than the student's own. */
export function feeOfOtherGrade({grade_id, tuition_plan}: StudentEnrollmentFields) {
  const paidGradeId = tuition_plan?.template?.grade_id
  return paidGradeId && paidGradeId !== grade_id ? tuition_plan : undefined
}
