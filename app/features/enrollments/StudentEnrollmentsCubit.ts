import type {StudentEnrollmentInfo} from '#/features/enrollments/records'
import type {
  StudentEnrollmentCreateInput,
  StudentEnrollmentUpdateInput,
} from '#/school/students/operations.generated'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** One student's enrollments of all years. */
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
    return this.change(() => this.repository.createEnrollment(enrollment), 'enrollments')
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
