import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {TimetableBloc} from '#/school/timetable/TimetableBloc'
import {fullNameOf} from '#/session/fullNameOf'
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
  /** Leaves out those that a colleague gives. */
  readonly isOnlyFree?: boolean
}

/** Offers the lessons in the timetable to a teacher who has just been linked to their classes, and says whose they are. */
export async function offerLessons(
  page: PageScope,
  {id, name, yearId, links, isOnlyFree = false}: NewTeacher,
): Promise<void> {
  if (!hasPermission(service(SessionCubit).state, 'SCHEDULE_MANAGE')) return
  const timetable = page.get(TimetableBloc)
  const found = await sideBySide(links, ({sectionId, subjectIds}) =>
    timetable.listComingLessons(sectionId, yearId, subjectIds),
  )
  const lessons = found.flat().filter(({teacher_user_id: giver}) => (isOnlyFree ? !giver : giver !== id))
  if (lessons.length === 0) return
  const givers = lessons.map(({teacher}) => (teacher ? fullNameOf(teacher) : undefined))
  const lineOf = (giver: string | undefined) => {
    const count = givers.filter(other => other === giver).length
    return giver === undefined
      ? translate('classLinks.lessonsFree', {count})
      : translate('classLinks.lessonsOf', {count, name: giver})
  }
  const isWanted = await showConfirmDialog(page, {
    title: translate('classLinks.offer', {name}),
    message: [...new Set(givers)].map(lineOf).join('\n'),
    cancelLabel: translate('classLinks.offer.no'),
  })
  if (isWanted) await timetable.setTeacher(lessons, id)
}
