import type {Rules} from '../../service/Rules'
import {Refusal} from '../../service/refusals'
import type {School} from '../../service/School'
import type {User} from '../../service/schema.generated'
import {postsAbout} from '../announcements/postsAbout'
import {removePost} from '../announcements/removePost'
import {studentFor} from '../people/scope'

export const rules: Rules = {
  queries: {
    studentDeletePreview(call, {id}) {
      call.requirePermission('STUDENT_DELETE')
      const {school} = call
      const {user_id: student_user_id} = studentFor(call, id)
      const ofStudent = {student_user_id}
      const records = recordsOf(school, student_user_id)
      const blockers = blockersOf(records)
      const plans = school.TuitionPlan.where(ofStudent)
      const payments = plans.flatMap(plan => school.TuitionPayment.where({tuition_plan_id: plan.id}))
      const {leaving, staying} = parentsOf(school, student_user_id)
      return {
        student_user_id,
        ...records,
        tuition_plans_count: plans.length,
        payments_count: payments.length,
        payments_total: payments.reduce((total, {amount}) => total + amount, 0),
        enrollments_count: school.StudentEnroll.count(ofStudent),
        roster_entries_count: school.StudentRosterRow.count({...ofStudent, checked: true}),
        home_positives_count: school.HomePositive.count(ofStudent),
        challenge_points_count: school.ChallengePoint.count(ofStudent),
        update_requests_count: school.StudentUpdateRequest.count(ofStudent),
        credentials_count: school.StudentCredential.count(ofStudent),
        bus_memberships_count: school.BusStudent.count(ofStudent),
        notes_count: notesOf(school, student_user_id).length,
        parents_to_delete: leaving,
        parents_kept_count: staying.length,
        blockers: blockers.map(({code}) => code),
        blocker_messages: blockers.map(({words}) => call.say(words)),
        can_delete: blockers.length === 0,
      }
    },
  },

  mutations: {
    studentDelete(call, {id}) {
      call.requirePermission('STUDENT_DELETE')
      const {school, service} = call
      const student = studentFor(call, id)
      const {user_id: student_user_id, user} = student
      const blockers = blockersOf(recordsOf(school, student_user_id))
      if (blockers[0]) throw new Refusal('CONFLICT', blockers[0].words, blockers)

      for (const parent of parentsOf(school, student_user_id).leaving) service.removeUser(parent)
      for (const plan of school.TuitionPlan.where({student_user_id})) {
        school.TuitionPayment.removeWhere({tuition_plan_id: plan.id})
      }
      for (const type of goWithStudent) school[type].removeWhere({student_user_id})
      for (const note of notesOf(school, student_user_id)) removePost(school, note)
      const removed = school.StudentProfile.remove(student)
      service.removeUser(user)
      return removed
    },
  },
}

/** The notes on this student's skills. */
const notesOf = ({Announcement}: School, target_student_user_id: string) =>
  Announcement.where({target_student_user_id, type: 'NOTES_SKILLS'})

const goWithStudent = [
  'BusStudent',
  'ChallengePoint',
  'HomePositive',
  'ParentStudent',
  'StudentCredential',
  'StudentEnroll',
  'StudentRosterRow',
  'StudentUpdateRequest',
  'TuitionPlan',
] as const

/** Records that a school must keep: a student who has any can only be suspended. */
const recordsOf = (school: School, student_user_id: string) => ({
  grades_count: school.StudentGrade.count({student_user_id}),
  attendance_count: school.Attendance.count({student_user_id}),
  behavior_posts_count: postsAbout(school, student_user_id, 'BEHAVIOR').length,
  report_cards_count: school.ReportCard.count({student_user_id}),
  excuses_count: school.AbsenceExcuse.count({student_user_id}),
})

const blockersOf = (records: ReturnType<typeof recordsOf>) =>
  recordWords.filter(({code}) => records[code] > 0)

const recordWords = [
  {code: 'grades_count', words: {ar: 'للطالب علامات مسجّلة.', en: 'The student has marks.'}},
  {code: 'attendance_count', words: {ar: 'للطالب سجل حضور.', en: 'The student has attendance records.'}},
  {code: 'behavior_posts_count', words: {ar: 'للطالب ملاحظات سلوك.', en: 'The student has behavior notes.'}},
  {code: 'report_cards_count', words: {ar: 'للطالب جلاءات.', en: 'The student has report cards.'}},
  {code: 'excuses_count', words: {ar: 'للطالب أعذار غياب.', en: 'The student has absence excuses.'}},
] as const

/** Parents are deleted with their last child at the school. */
function parentsOf(school: School, student_user_id: string) {
  const parents = school.ParentStudent.where({student_user_id}).map(link => link.parent)
  const isLeaving = ({id}: User) => school.ParentStudent.count({parent_user_id: id}) === 1
  return {leaving: parents.filter(isLeaving), staying: parents.filter(parent => !isLeaving(parent))}
}
