import {modeOf, type StudentEnrollmentInfo} from '#/features/enrollments/records'
import type {
  StudentEnrollmentCreateInput,
  StudentEnrollmentUpdateInput,
} from '#/school/students/operations.generated'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {addToShown} from '#/session/addToShown'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** For what one student is enrolled, in all years. */
export class StudentEnrollmentsCubit extends LoadingHolder<{
  readonly enrollments: readonly StudentEnrollmentInfo[]
}> {
  constructor(private readonly repository = service(StudentsRepository)) {
    super({enrollments: []})
  }

  loadEnrollments(studentUserId: string) {
    return this.load('enrollments', () => this.repository.listEnrollments(studentUserId), studentUserId)
  }

  createEnrollment(enrollment: StudentEnrollmentCreateInput) {
    const {student_user_id, bus, subject_id} = enrollment
    const mode = bus ? 'BUS' : subject_id ? 'SUBJECT' : 'GRADE'
    const list = () => this.repository.listEnrollments(student_user_id)
    const add = () => this.repository.createEnrollment(enrollment)
    return this.change(
      () => addToShown(this.shown('enrollments'), list, add, one => modeOf(one) === mode),
      'enrollments',
    )
  }

  updateEnrollment(change: StudentEnrollmentUpdateInput) {
    return this.change(() => this.repository.updateEnrollment(change), 'enrollments')
  }

  removeEnrollment(id: string, removesFee: boolean) {
    return this.remove(() => this.repository.removeEnrollment(id, removesFee), 'enrollments')
  }

  linkPlan(id: string, tuitionPlanId: string) {
    return this.change(() => this.repository.linkTuitionPlan(id, tuitionPlanId), 'enrollments')
  }
}
