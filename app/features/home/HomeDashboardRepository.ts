import type {Role} from '#/api/types.generated'
import {parseIsoDate} from '#/components/format/dates'
import {CalendarRepository} from '#/features/calendar/CalendarRepository'
import {holidaysOnDay} from '#/features/calendar/dayEvents'
import {sectionList} from '#/school/academic/operations.generated'
import {tuitionPlanSearch} from '#/school/finance/operations.generated'
import {studentList} from '#/school/students/operations.generated'
import {weekdayNames} from '#/school/timetable/schoolWeek'
import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'
import {TimetableRepository} from '#/school/timetable/TimetableRepository'
import {schoolUserList} from '#/school/users/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

export interface TeacherDayRequest {
  /** As an ISO text. */
  readonly today: string
  readonly userId: string
  readonly termId: string | undefined
  /** The sections in which the teacher teaches. */
  readonly sectionIds: readonly string[]
  readonly isSchoolDay: boolean
}

/** A teacher's lessons of today. */
export interface TeacherDay {
  readonly slots: readonly ScheduleSlotEntry[]
  readonly holidayName: string | undefined
}

/** The figures and lessons of the homes, on the server. */
export class HomeDashboardRepository {
  constructor(
    private readonly api = service(GraphQLApiEndpoint),
    private readonly timetable = service(TimetableRepository),
    private readonly calendar = service(CalendarRepository),
  ) {}

  async countStudents(): Promise<number> {
    return (await this.api.runGraphQLQuery(studentList, {input: {limit: 1}})).total
  }

  async countStaff(roles: readonly string[]): Promise<number> {
    const filter = {roles: roles as readonly Role[]}
    return (await this.api.runGraphQLQuery(schoolUserList, {input: {filter, limit: 1}})).total
  }

  async countSections(academic_year_id: string | undefined): Promise<number> {
    const filter = {academic_year_id}
    return (await this.api.runGraphQLQuery(sectionList, {input: {filter, limit: 1}})).total
  }

  /** The plans that are not paid in full. */
  async countPendingTuitionPlans(academic_year_id: string | undefined): Promise<number> {
    const [partial, unpaid] = await Promise.all(
      (['PARTIAL', 'UNPAID'] as const).map(payment_status => {
        const filter = {academic_year_id, payment_status}
        return this.api.runGraphQLQuery(tuitionPlanSearch, {input: {filter, limit: 1}})
      }),
    )
    return partial!.total + unpaid!.total
  }

  async loadTeacherDay(request: TeacherDayRequest): Promise<TeacherDay> {
    const {today, userId, termId, sectionIds, isSchoolDay} = request
    if (!isSchoolDay || sectionIds.length === 0) return {slots: [], holidayName: undefined}
    const day = weekdayNames[parseIsoDate(today)!.getDay()]!
    const [slots, holidayName] = await Promise.all([
      this.timetable.loadSlots(sectionIds, {termId, day}),
      // Without an answer about holidays, the lessons are shown all the same.
      this.#holidayOn(today).catch(() => undefined),
    ])
    const own = slots.filter(slot => slot.teacher_user_id === userId)
    return {slots: holidayName ? [] : own.sort((a, b) => a.slot_number - b.slot_number), holidayName}
  }

  /** A holiday may have been entered before its year began, and belong to another. */
  async #holidayOn(day: string): Promise<string | undefined> {
    return holidaysOnDay(day, await this.calendar.loadHolidays())[0]?.name
  }
}
