import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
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

/** Offers the lessons that nobody gives yet to whoever has just been linked to their classes. */
export async function offerLessons(page: PageScope, {id, name, yearId, links}: NewTeacher): Promise<void> {
  if (!hasPermission(service(SessionCubit).state, 'SCHEDULE_MANAGE')) return
  const timetable = page.get(TimetableBloc)
  const lessonsOf = ({sectionId, subjectIds}: (typeof links)[number]) =>
    timetable.listComingLessons(sectionId, yearId, subjectIds)
  // The links are saved: what cannot be looked up now, the timetable shows.
  const lessons = await sideBySide(links, lessonsOf).catch(() => [])
  const free = lessons.flat().filter(({teacher_user_id}) => !teacher_user_id)
  if (free.length === 0) return
  const isWanted = await showConfirmDialog(page, {
    title: translate('classLinks.offer', {name}),
    message: translate('classLinks.lessonsFree', {count: free.length}),
    cancelLabel: translate('classLinks.offer.no'),
  })
  if (isWanted) void timetable.setTeacher(free, id)
}
