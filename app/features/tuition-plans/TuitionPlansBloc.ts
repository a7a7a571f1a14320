import type {StudentEnrollmentInfo} from '#/features/enrollments/records'
import {planAmountsOf} from '#/features/tuition-plans/planAmounts'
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
  /** The enrollments of the student who gets a plan. */
  readonly enrollments: readonly StudentEnrollmentInfo[]
}

/** The plans of a year, of all students or of one. */
export class TuitionPlansBloc extends LoadingHolder<TuitionPlansState> {
  constructor(
    private readonly repository = service(TuitionRepository),
    private readonly students = service(StudentsRepository),
  ) {
    super({plans: noPages, totals: undefined, enrollments: []})
    this.own(reloadOnNews(this, ['FEES'], ['plans', 'totals']))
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

  /** The year with which a student's fees open: the given one, or where that is paid, the earliest with a balance. */
  async yearToPay(student_user_id: string, academic_year_id: string) {
    const {items} = await this.repository.searchTuitionPlans({student_user_id}, {limit: 100, offset: 0})
    const owed = items.filter(plan => planAmountsOf(plan).remaining > 0).map(plan => plan.academic_year_id)
    return owed.includes(academic_year_id) ? academic_year_id : (owed.at(-1) ?? academic_year_id)
  }

  listPlansOfStudent(studentId: string, yearId: string) {
    return this.repository.listPlansOfStudent(studentId, yearId)
  }

  createPlan(plan: TuitionPlanCreateInput) {
    return this.change(() => this.repository.createTuitionPlan(plan), 'plans', 'totals')
  }

  /** Gives a student the plan of a fee type. */
  attachPlan(plan: TuitionPlanAttachInput) {
    return this.change(() => this.repository.attachTuitionPlan(plan), 'plans', 'totals')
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
