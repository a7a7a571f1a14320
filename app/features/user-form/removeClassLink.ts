import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {saveOnce} from '#/components/saveOnce'
import {TeacherAssignmentsBloc} from '#/school/teacher-assignments/TeacherAssignmentsBloc'
import type {TeacherAssignmentItem} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import {TimetableBloc} from '#/school/timetable/TimetableBloc'
import {fullNameOf} from '#/session/fullNameOf'
import {hasPermission} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** `الصف الأول — أ` */
export const classOf = ({section}: TeacherAssignmentItem) => `${section.grade.name} — ${section.name}`

/**
 * Takes a subject in a section from a teacher, after a question. The lessons of it go to the colleague who teaches it
 * there too, or are left without a teacher: nobody else would see them in their day.
 */
export const removeClassLink = (page: PageScope, link: TeacherAssignmentItem): Promise<void> =>
  saveOnce('class-link-remove', link.id, async () => {
    const {teacher_user_id, section_id, academic_year_id, subject_id} = link
    const session = service(SessionCubit).state
    const mayChange = hasPermission(session, 'SCHEDULE_MANAGE')
    const assignments = page.get(TeacherAssignmentsBloc)
    const timetable = page.get(TimetableBloc)
    const look = async () => {
      const [lessons, colleagues] = await Promise.all([
        hasPermission(session, 'SCHEDULE_VIEW')
          ? timetable.listComingLessons(section_id, academic_year_id, [subject_id])
          : [],
        assignments.listColleagues(link),
      ])
      return {
        own: lessons.filter(lesson => lesson.teacher_user_id === teacher_user_id),
        heir: colleagues.length === 1 ? colleagues[0] : undefined,
      }
    }
    const {own, heir} = await look()
    const outcome = () => {
      const count = own.length
      if (!mayChange) return translate('classLinks.lessonsStay', {count})
      if (!heir) return translate('classLinks.lessonsLeft', {count})
      return translate('classLinks.lessonsPass', {count, name: fullNameOf(heir.teacher)})
    }
    const isSure = await showConfirmDialog(page, {
      title: translate('teacherAssign.remove'),
      subject: link.subject.name,
      // Most teach the same subject in several sections.
      message: own.length > 0 ? `${classOf(link)}\n\n${outcome()}` : classOf(link),
      isDestructive: true,
    })
    if (!isSure) return
    // Should this fail, the link is still there, and removing it again goes on.
    if (mayChange) {
      // Somebody else may have given them away while the question stood there.
      const {own, heir} = await look()
      if (own.length > 0) await timetable.setTeacher(own, heir?.teacher_user_id)
    }
    const place = {teacher_user_id, section_id, academic_year_id}
    await assignments.assignTeacherToSubject({...place, removed: [subject_id]})
  })
