import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {TeacherAssignmentsBloc} from '#/school/teacher-assignments/TeacherAssignmentsBloc'
import {TimetableBloc} from '#/school/timetable/TimetableBloc'
import {hasPermission} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {sideBySide} from '#/state/sideBySide'
import type {PageScope} from '#/state/useHolder'

interface NewTeacher {
  readonly id: string
  readonly name: string
  readonly yearId: string
  readonly links: readonly {readonly sectionId: string; readonly subjectIds: readonly string[]}[]
}

/**
 * Offers the lessons that nobody gives to whoever has just been linked to their classes. One in the name of a teacher
 * who has left the section is on nobody's day either.
 */
export async function offerLessons(page: PageScope, {id, name, yearId, links}: NewTeacher): Promise<void> {
  if (!hasPermission(service(SessionCubit).state, 'SCHEDULE_MANAGE')) return
  const timetable = page.get(TimetableBloc)
  const assignments = page.get(TeacherAssignmentsBloc)
  const freeLessonsOf = async ({sectionId, subjectIds}: (typeof links)[number]) => {
    const [lessons, teachers] = await Promise.all([
      timetable.listComingLessons(sectionId, yearId, subjectIds),
      assignments.listTeachersOf(sectionId, yearId),
    ])
    return lessons.filter(({teacher_user_id}) => !teacher_user_id || !teachers.has(teacher_user_id))
  }
  // The links are saved: what cannot be looked up now, the timetable shows.
  const free = (await sideBySide(links, freeLessonsOf).catch(() => [])).flat()
  if (free.length === 0) return
  const isWanted = await showConfirmDialog(page, {
    title: translate('classLinks.offer', {name}),
    message: translate('classLinks.lessonsFree', {count: free.length}),
    cancelLabel: translate('classLinks.offer.no'),
  })
  if (isWanted) void timetable.setTeacher(free, id)
}
