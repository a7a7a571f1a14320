import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {listText} from '#/components/format/listText'
import {TimetableBloc} from '#/school/timetable/TimetableBloc'
import {fullNameOf} from '#/session/fullNameOf'
import {hasPermission} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import {translate} from '#/shell/texts/translate'
import {sideBySide} from '#/state/sideBySide'
import type {PageScope} from '#/state/useHolder'

interface NewTeacher {
  readonly id: string
  readonly name: string
  readonly yearId: string
  readonly links: readonly {readonly sectionId: string; readonly subjectIds: readonly string[]}[]
  /** Leaves out lessons that a colleague gives. */
  readonly isOnlyFree?: boolean
}

/** Offers to give a teacher the timetable's lessons of their new classes, and names their present teachers. */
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
  // Where two share a subject, one of them may be ill: each is asked about separately.
  for (const giver of new Set(lessons.map(({teacher_user_id}) => teacher_user_id))) {
    const own = lessons.filter(({teacher_user_id}) => teacher_user_id === giver)
    const count = own.length
    const teacher = own[0]?.teacher
    const subjects = new Set(own.map(({subject}) => subject.name))
    const isWanted = await showConfirmDialog(page, {
      title: translate('classLinks.offer', {name}),
      subject: listText([...subjects], service(LanguageCubit).state),
      message: teacher
        ? translate('classLinks.lessonsOf', {count, name: fullNameOf(teacher)})
        : translate('classLinks.lessonsFree', {count}),
      cancelLabel: translate('classLinks.offer.no'),
    })
    if (isWanted) await timetable.setTeacher(own, id)
  }
}
