import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {enrollInSection, sectionIn} from '../academic/classes'
import {postsAbout} from '../announcements/postsAbout'
import {handOnTickets} from '../messages/ticketMembers'
import {byName} from '../people/fullNameOf'
import {keepInScope, studentFor, studentScopeOf} from '../people/scope'
import {ridesAlong} from '../transport/buses'
import {customValues} from './customValues'
import {checkCustomId, enrollStudent} from './enrollStudent'
import {findStudents} from './findStudents'

/** Staff with one of these permissions choose students from a list: to mark them, to charge them, to write to them. */
const choosingStudents = [
  'ATTENDANCE_RECORD',
  'MARK_CREATE',
  'MARK_UPDATE',
  'MARK_VIEW',
  'REPORT_CARD_PUBLISH',
  'TUITION_MANAGE',
  'BUS_STUDENT_ASSIGN',
  'BUS_MANAGE',
  'MESSAGE_SEND',
] as const

export const rules: Rules = {
  computed: {
    StudentProfile: {
      notes_skills_count: ({user_id}, school) => postsAbout(school, user_id, 'NOTES_SKILLS').length,
      home_positives_count: ({user_id}, {HomePositive}) => HomePositive.count({student_user_id: user_id}),
      active_cards_count: ({user_id}, {StudentCredential}) =>
        StudentCredential.count({student_user_id: user_id, is_active: true}),
      bus_students: ({user_id}, {BusStudent}) =>
        BusStudent.where({student_user_id: user_id}).filter(ridesAlong),
      bus_trip_directions: ({bus_students}) => [
        ...new Set(
          bus_students.flatMap(({template_memberships}) => template_memberships.map(ride => ride.direction)),
        ),
      ],
    },
  },

  queries: {
    studentGet(call, {id}) {
      call.requirePermission('STUDENT_VIEW')
      return studentFor(call, id)
    },

    /** The students of a section come by name, as on paper. */
    studentList(call, {input}) {
      // Every teacher writes to the parents of the students they teach.
      if (call.user.role !== 'TEACHER') call.requirePermission('STUDENT_VIEW', ...choosingStudents)
      return page(
        findStudents(call.school, input.filter ?? {}).filter(studentScopeOf(call)),
        input,
        input.filter?.section_id ? (one, other) => byName(one.user, other.user) : newestFirst,
      )
    },
  },

  mutations: {
    studentUpdate(call, {input}) {
      call.requirePermission('STUDENT_UPDATE')
      const {school} = call
      const student = studentFor(call, input.id)
      const {avatar_file_id, clear_avatar, custom_fields, section_id, ...fields} = input
      checkCustomId(school, fields.custom_id, student)
      const section = section_id && sectionIn(school, section_id, school.presentYear.id)
      if (section) keepInScope(call, {grade_id: section.grade_id, section_id})
      if (clear_avatar) school.User.change(student.user, {avatar_file_id: null})
      else if (avatar_file_id) school.User.change(student.user, {avatar_file_id})
      const values = custom_fields && customValues(school, custom_fields, student.custom_fields)
      school.StudentProfile.change(student, {...fields, custom_fields: values})
      if (section) handOnTickets(school, () => enrollInSection(school, student.user_id, section))
      return student
    },

    studentEnroll(call, {input}) {
      call.requirePermission('STUDENT_CREATE')
      // Staff who may not see fees enroll students for the usual ones.
      if (input.tuition_selections || input.discount_amount) call.requirePermission('TUITION_VIEW')
      return enrollStudent(call, input)
    },
  },
}
