import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {saveOnce} from '#/components/saveOnce'
import {classNameOf} from '#/school/students/records'
import {TeacherAssignmentsBloc} from '#/school/teacher-assignments/TeacherAssignmentsBloc'
import type {TeacherAssignmentItem} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import {TimetableBloc} from '#/school/timetable/TimetableBloc'
import {fullNameOf} from '#/session/fullNameOf'
import {hasPermission} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/**
 * Takes a subject in a section from a teacher, after a question. Its lessons go to the colleague who also teaches it
 * there, or to nobody: otherwise they would still stand in the teacher's day.
 */
export const removeClassLink = (page: PageScope, link: TeacherAssignmentItem): Promise<void> =>
  saveOnce('class-link-remove', link.id, async () => {
    const {teacher_user_id, section_id, academic_year_id, subject_id} = link
    const assignments = page.get(TeacherAssignmentsBloc)
    const mayChange = hasPermission(service(SessionCubit).state, 'SCHEDULE_MANAGE')
    const isSure = await showConfirmDialog(page, {
      title: translate('teacherAssign.remove'),
      subject: link.subject.name,
      // Most teachers have the same subject in several sections.
      message: `${classNameOf(link)}\n\n${translate(mayChange ? 'classLinks.lessonsPass' : 'classLinks.lessonsStay')}`,
      isDestructive: true,
    })
    if (!isSure) return
    // When this fails, the link is still there, and removing it again goes on.
    const outcome = mayChange ? await passLessonsOn(page, link) : undefined
    const place = {teacher_user_id, section_id, academic_year_id}
    await assignments.assignTeacherToSubject({...place, removed: [subject_id]})
    if (outcome) showAppSnackbar(outcome)
  })

/** Says who gives the lessons now; nothing where there are none. */
async function passLessonsOn(page: PageScope, link: TeacherAssignmentItem): Promise<string | undefined> {
  const {teacher_user_id, section_id, academic_year_id, subject_id} = link
  const timetable = page.get(TimetableBloc)
  const [lessons, colleagues] = await Promise.all([
    timetable.listComingLessons(section_id, academic_year_id, [subject_id]),
    page.get(TeacherAssignmentsBloc).listColleagues(link),
  ])
  const own = lessons.filter(lesson => lesson.teacher_user_id === teacher_user_id)
  const count = own.length
  if (count === 0) return undefined
  const heir = colleagues.length === 1 ? colleagues[0] : undefined
  await timetable.setTeacher(own, heir?.teacher_user_id)
  return heir
    ? translate('classLinks.lessonsOf', {count, name: fullNameOf(heir.teacher)})
    : translate('classLinks.lessonsFree', {count})
}
