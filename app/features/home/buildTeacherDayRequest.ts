import {parseIsoDate} from '#/components/format/dates'
import type {TeacherDayRequest} from '#/features/home/HomeDashboardRepository'
import {coversDay} from '#/school/academic/coversDay'
import type {SessionState} from '#/session/SessionState'

/** Undefined until the session has loaded all that the day depends on. */
export function buildTeacherDayRequest(session: SessionState, today: string): TeacherDayRequest | undefined {
  const {user, academicContextLoaded, schoolContextLoaded, teacherAssignmentsLoaded} = session
  const {currentAcademicYear: year, weekendDays} = session
  if (!user || !academicContextLoaded || !schoolContextLoaded || !teacherAssignmentsLoaded) return undefined
  return {
    today,
    userId: user.id,
    termId: session.currentTermId,
    sectionIds: [...new Set(session.teacherAssignments.map(assignment => assignment.section_id))],
    isSchoolDay: !weekendDays.includes(parseIsoDate(today)!.getDay()) && (!year || coversDay(year, today)),
  }
}
