import {accountOf} from '../../service/Accounts'
import type {Rules} from '../../service/Rules'
import {conflict} from '../../service/refusals'
import type {School} from '../../service/School'
import type {User} from '../../service/schema.generated'

export const rules: Rules = {
  queries: {
    schoolUserDeletePreview(call, {id}) {
      call.requirePermission('USER_REMOVE')
      const {school, service} = call
      const user = school.User.get(id)
      const account = accountOf(user)
      const children = school.ParentStudent.where({parent_user_id: id})
      const blocker = blockerOf(user)
      return {
        user_id: id,
        role: user.role,
        is_last_membership: !account || service.usersOf(account).length === 1,
        teaching_assignments_count: school.TeacherAssignment.count({teacher_user_id: id}),
        schedule_slots_count: school.ScheduleSlot.count({teacher_user_id: id}),
        children_count: children.length,
        children_without_other_parent_count: children.filter(
          ({student_user_id}) => parentsOf(school, student_user_id) === 1,
        ).length,
        bus_crew_count: school.BusStaff.count({user_id: id}),
        trip_crew_count: school.BusTemplateStaff.count({user_id: id}),
        role_grants_count: school.UserRole.count({user_id: id}),
        sent_posts_count: school.Announcement.count({sender_user_id: id}),
        recorded_attendance_count: school.Attendance.count({recorded_by_user_id: id}),
        files_count: 0,
        blockers: blocker ? [blocker.code] : [],
        blocker_messages: blocker ? [call.say(blocker.words)] : [],
        can_delete: !blocker,
      }
    },
  },

  mutations: {
    schoolUserDelete(call, {id}) {
      call.requirePermission('USER_REMOVE')
      const {school} = call
      const user = school.User.get(id)
      const blocker = blockerOf(user)
      if (blocker) throw conflict(blocker.words)
      removeUser(school, user)
      return true
    },
  },
}

const parentsOf = (school: School, student_user_id: string) => school.ParentStudent.count({student_user_id})

function removeUser(school: School, user: User) {
  const {id} = user
  school.TeacherAssignment.removeWhere({teacher_user_id: id})
  for (const slot of school.ScheduleSlot.where({teacher_user_id: id})) {
    school.ScheduleSlot.change(slot, {teacher_user_id: null})
  }
  school.ParentStudent.removeWhere({parent_user_id: id})
  school.BusStaff.removeWhere({user_id: id})
  school.BusTemplateStaff.removeWhere({user_id: id})
  school.UserRole.removeWhere({user_id: id})
  school.service.removeUser(user)
}

const ownerStays = {
  code: 'USER_IS_OWNER',
  words: {
    ar: 'هذا المستخدم مالك المدرسة ولا يمكن حذفه.',
    en: 'This user owns the school and cannot be deleted.',
  },
}
/** A student's records belong to the user, and are deleted with it on the student's page. */
const studentStays = {
  code: 'USER_IS_STUDENT',
  words: {ar: 'يُحذف الطالب من ملفه.', en: 'Students are deleted from their own page.'},
}
const blockerOf = ({is_school_owner, role}: User) =>
  is_school_owner ? ownerStays : role === 'STUDENT' ? studentStays : undefined
