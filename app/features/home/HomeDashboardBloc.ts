import {
  HomeDashboardRepository,
  type TeacherDay,
  type TeacherDayRequest,
} from '#/features/home/HomeDashboardRepository'
import type {HomeAccessRequest} from '#/session/permissions'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface HomeOverviewCounts {
  readonly students: number | undefined
  readonly staff: number | undefined
  readonly sections: number | undefined
  readonly pendingTuition: number | undefined
}

interface HomeDashboardState extends HomeOverviewCounts {
  readonly teacherDay: TeacherDay | undefined
}

/** The school's figures, or a teacher's day. */
export class HomeDashboardBloc extends LoadingHolder<HomeDashboardState> {
  /** The request by which each figure was last counted. */
  readonly #counted = new Map<keyof HomeOverviewCounts, string>()

  constructor(private readonly repository = service(HomeDashboardRepository)) {
    super({
      students: undefined,
      staff: undefined,
      sections: undefined,
      pendingTuition: undefined,
      teacherDay: undefined,
    })
  }

  /** Counts the figures that the session may see, unless they were counted for an equal request. */
  async loadOverview(access: HomeAccessRequest, {isForced = false} = {}): Promise<void> {
    const {academicYearId: year, invitableRoles: roles} = access
    const count = (part: keyof HomeOverviewCounts, request: () => Promise<number>, of = '') => {
      const isCounted = this.#counted.get(part) === of && this.state.loads[part]?.status !== 'failure'
      if (isCounted && !isForced) return undefined
      this.#counted.set(part, of)
      return this.load(part, request, of)
    }
    await Promise.all([
      access.canViewStudents && count('students', () => this.repository.countStudents()),
      roles.length > 0 && count('staff', () => this.repository.countStaff(roles), roles.join()),
      access.canViewSections && count('sections', () => this.repository.countSections(year), year),
      access.canViewTuition &&
        count('pendingTuition', () => this.repository.countPendingTuitionPlans(year), year),
    ])
  }

  loadTeacherDay(request: TeacherDayRequest): Promise<void> {
    return this.load('teacherDay', () => this.repository.loadTeacherDay(request), JSON.stringify(request))
  }
}
