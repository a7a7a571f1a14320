import type {StudentEnrollmentInfo} from '#/features/enrollments/records'
import type {
  TuitionPlanAttachInput,
  TuitionPlanCreateInput,
  TuitionPlanScheduleSetInput,
  TuitionPlanUpdateInput,
} from '#/school/finance/operations.generated'
import type {TuitionPlanInfo, TuitionPlanTotals} from '#/school/finance/records'
import {type TuitionPlansFilter, TuitionRepository} from '#/school/finance/TuitionRepository'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface TuitionPlansState {
  readonly plans: ListPage<TuitionPlanInfo>
  readonly totals: TuitionPlanTotals | undefined
  /** The plans of the student whose page it is, of all years. */
  readonly ofStudent: readonly TuitionPlanInfo[]
  /** The enrollments of the student who gets a plan. */
  readonly enrollments: readonly StudentEnrollmentInfo[]
}

/** The plans of a year, of all students or of one. */
export class TuitionPlansBloc extends LoadingHolder<TuitionPlansState> {
  constructor(
    private readonly repository = service(TuitionRepository),
    private readonly students = service(StudentsRepository),
  ) {
    super({plans: noPages, totals: undefined, ofStudent: [], enrollments: []})
    this.own(reloadOnNews(this, ['FEES'], ['plans', 'totals', 'ofStudent']))
  }

  loadPlans(given: TuitionPlansFilter) {
    const filter = {...given, search: given.search?.trim() || undefined}
    const request = (offset: number, limit = 30) =>
      this.repository.searchTuitionPlans(filter, {limit, offset})
    return this.loadPages('plans', request, JSON.stringify(filter))
  }

  loadEnrollments(studentId: string, yearId: string) {
    const request = () => this.students.listEnrollments(studentId, yearId)
    return this.load('enrollments', request, `${studentId} ${yearId}`)
  }

  /** The sums of all plans in a filter. */
  loadTotals(given: TuitionPlansFilter) {
    const filter = {...given, search: given.search?.trim() || undefined}
    return this.load('totals', () => this.repository.getPlanTotals(filter), JSON.stringify(filter))
  }

  loadPlansOfStudent(id: string) {
    return this.load('ofStudent', () => this.repository.listPlansOfStudent(id), id)
  }

  listPlansOfStudent(studentId: string, yearId: string) {
    return this.repository.listPlansOfStudent(studentId, yearId)
  }

  createPlan(plan: TuitionPlanCreateInput) {
    return this.change(() => this.repository.createTuitionPlan(plan), 'plans', 'totals', 'ofStudent')
  }

  /** Gives a student the plan of a fee type. */
  attachPlan(plan: TuitionPlanAttachInput) {
    return this.change(() => this.repository.attachTuitionPlan(plan), 'plans', 'totals', 'ofStudent')
  }

  /** Ties a plan to the enrollment for which it is paid. */
  linkPlan(enrollmentId: string, planId: string) {
    return this.change(() => this.students.linkTuitionPlan(enrollmentId, planId))
  }

  updatePlan(plan: TuitionPlanUpdateInput) {
    return this.change(() => this.repository.updateTuitionPlan(plan))
  }

  setSchedule(schedule: TuitionPlanScheduleSetInput) {
    return this.change(() => this.repository.setPlanSchedule(schedule))
  }

  deletePlan(id: string) {
    return this.remove(() => this.repository.deleteTuitionPlan(id))
  }
}
