import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {StudentEnroll, StudentEnrollmentUpdateInput} from '../../service/schema.generated'
import {enroll, sectionIn} from '../academic/classes'
import {linkKnownPlans} from '../fees/linkPlan'
import {handOnTickets} from '../messages/ticketMembers'
import {keepInScope, seenStudentsOf, studentOfUser} from '../people/scope'

export const rules: Rules = {
  perViewer: {
    StudentEnroll: {
      tuition_plan: ({tuition_plan}, {permissions}) =>
        permissions.has('TUITION_VIEW') ? tuition_plan : null,
    },
  },

  queries: {
    /** Staff who manage fees look here for enrollments without one. */
    studentEnrollmentList(call, {input}) {
      call.requirePermission('STUDENT_VIEW', 'TUITION_VIEW')
      const {tuition_plan_missing, ...filter} = input?.filter ?? {}
      if (filter.student_user_id) studentOfUser(call, filter.student_user_id)
      const seen = seenStudentsOf(call)
      const wanted = call.school.StudentEnroll.where(filter).filter(
        ({student_user_id, tuition_plan_id}) =>
          seen.has(student_user_id) && !(tuition_plan_missing && tuition_plan_id),
      )
      return page(wanted, input, newestFirst)
    },
  },

  mutations: {
    studentEnrollmentCreate(call, {input}) {
      call.requirePermission('STUDENT_CREATE')
      const {school} = call
      const {bus, ...fields} = input
      const student = studentOfUser(call, fields.student_user_id)
      const {user_id: student_user_id} = student
      const academic_year_id = fields.academic_year_id ?? school.presentYear.id
      const mode = bus ? 'BUS' : fields.subject_id ? 'SUBJECT' : 'GRADE'
      const same = {student_user_id, academic_year_id, mode, subject_id: fields.subject_id} as const
      if (school.StudentEnroll.count(same) > 0) throw conflict(enrolledAlready)
      checkPlace(school, fields, academic_year_id)
      const enrollment = settle(school, school.StudentEnroll.add({...fields, academic_year_id, mode}))
      if (mode === 'SUBJECT' && academic_year_id === school.currentYear?.id)
        school.StudentProfile.change(student, {is_active: true})
      linkKnownPlans(school, enrollment)
      return enrollment
    },

    studentEnrollmentUpdate(call, {input}) {
      // Whoever takes students in also moves them into sections.
      call.requirePermission('STUDENT_CREATE', 'STUDENT_UPDATE')
      const {school} = call
      const enrollment = school.StudentEnroll.get(input.id)
      studentOfUser(call, enrollment.student_user_id)
      checkPlace(school, input, enrollment.academic_year_id)
      if (enrollment.mode === 'GRADE' && enrollment.academic_year_id === school.currentYear?.id)
        keepInScope(call, placeOf(school, {...enrollment, ...input}))
      return settle(school, school.StudentEnroll.change(enrollment, input))
    },

    studentEnrollmentRemove(call, {id, remove_fee}) {
      call.requirePermission('STUDENT_UPDATE')
      const {school} = call
      const enrollment = school.StudentEnroll.get(id)
      const {student_user_id, mode, academic_year_id, tuition_plan} = enrollment
      const student = studentOfUser(call, student_user_id)
      if (mode === 'GRADE') keepInScope(call, {})
      if (remove_fee && tuition_plan) {
        call.requirePermission('TUITION_VIEW')
        if (tuition_plan.amount_paid > 0) throw conflict(paidAlready)
        for (const other of school.StudentEnroll.where({tuition_plan_id: tuition_plan.id}))
          school.StudentEnroll.change(other, {tuition_plan_id: null})
        school.TuitionPlan.remove(tuition_plan)
      }
      const removed = school.StudentEnroll.remove(enrollment)
      if (academic_year_id !== school.currentYear?.id) return removed
      if (mode === 'BUS') {
        for (const rider of school.BusStudent.where({student_user_id}))
          school.BusStudent.change(rider, {template_memberships: []})
        return removed
      }
      const left = school.StudentEnroll.where({student_user_id, academic_year_id})
      // A student with neither a class nor a course has left the school, until one is added.
      school.StudentProfile.change(student, {
        ...(mode === 'GRADE' && {section_id: null, grade_id: null}),
        is_active: left.some(one => one.mode !== 'BUS') && student.is_active,
      })
      return removed
    },

    studentEnrollmentTuitionLink(call, {id, tuition_plan_id}) {
      call.requirePermission('TUITION_MANAGE')
      const {StudentEnroll, TuitionPlan} = call.school
      const enrollment = StudentEnroll.get(id)
      studentOfUser(call, enrollment.student_user_id)
      const {student_user_id} = TuitionPlan.get(tuition_plan_id)
      if (student_user_id !== enrollment.student_user_id) throw invalid('tuition_plan_id', othersPlan)
      return StudentEnroll.change(enrollment, {tuition_plan_id})
    },
  },
}

function checkPlace(
  school: School,
  {grade_id, section_id}: Pick<StudentEnrollmentUpdateInput, 'grade_id' | 'section_id'>,
  academic_year_id: string,
) {
  const section = section_id && sectionIn(school, section_id, academic_year_id)
  if (section && grade_id && section.grade_id !== grade_id) throw invalid('section_id', otherGrade)
}

/** A section decides the grade. */
const placeOf = (
  {Section}: School,
  {grade_id = null, section_id = null}: Pick<StudentEnrollmentUpdateInput, 'grade_id' | 'section_id'>,
) => ({grade_id: Section.find(section_id)?.grade_id ?? grade_id, section_id})

function settle(school: School, enrollment: StudentEnroll): StudentEnroll {
  const {mode, student_user_id, academic_year_id} = enrollment
  if (mode !== 'GRADE') return enrollment
  const place = placeOf(school, enrollment)
  return handOnTickets(school, () => enroll(school, student_user_id, place, academic_year_id))
}

const enrolledAlready = {ar: 'الطالب مسجّل من قبل', en: 'The student is enrolled already'}
const otherGrade = {ar: 'الشعبة ليست من هذا الصف', en: 'The section belongs to another grade'}
const paidAlready = {
  ar: 'دُفع من هذا القسط، فلا يمكن حذفه',
  en: 'Part of this fee has been paid: it cannot be removed',
}
const othersPlan = {ar: 'القسط لطالب آخر', en: 'The fee is another student’s'}
