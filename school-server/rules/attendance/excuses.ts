import {addPhoto} from '../../sample/addPhoto'
import {lastSchoolDays} from '../../sample/schoolDays'
import {attach} from '../../service/attach'
import type {Call} from '../../service/Call'
import {addDays} from '../../service/Clock'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict} from '../../service/refusals'
import type {School} from '../../service/School'
import type {AbsenceExcuse, StudentProfile, User} from '../../service/schema.generated'
import {studentIn, yearOn} from '../academic/classes'
import {notify, takeBackNewsOf} from '../messages/notify'
import {fullNameOf} from '../people/fullNameOf'
import {studentOfUser, studentScopeOf} from '../people/scope'
import {staffOf} from './recordAttendance'

export const rules: Rules = {
  queries: {
    absenceExcuseList(call, {input}) {
      call.requirePermission('ATTENDANCE_VIEW', 'ATTENDANCE_RECORD')
      const {school} = call
      const isInScope = studentScopeOf(call)
      const {covers_date: day, section_id, status, statuses, student_user_id} = input.filter ?? {}
      const excuses = school.AbsenceExcuse.where({student_user_id, status}).filter(excuse => {
        const student = profileOf(school, excuse)
        return (
          student &&
          isInScope(student) &&
          (!section_id || classOn(school, excuse) === section_id) &&
          (!statuses || statuses.includes(excuse.status)) &&
          (!day || (excuse.date_from <= day && day <= excuse.date_to))
        )
      })
      return page(excuses, input, newestFirst)
    },
  },

  mutations: {
    /** An approved excuse also holds for the absences that were recorded before it. */
    absenceExcuseReview(call, {input: {id, status, review_notes}}) {
      const {excuse, section_id} = excuseFor(call, id)
      const {school, user} = call
      if (excuse.status !== 'PENDING') throw conflict(reviewed)
      school.AbsenceExcuse.change(excuse, {
        status,
        review_notes,
        reviewed_by_user_id: user.id,
        reviewed_at: school.service.clock.instant(),
      })
      if (status === 'APPROVED') {
        const {student_user_id, date_from, date_to} = excuse
        const absences = school.Attendance.where({student_user_id, status: 'UNEXCUSED_ABSENCE'})
        for (const absence of absences.filter(({date}) => date_from <= date && date <= date_to))
          school.Attendance.change(absence, {status: 'EXCUSED_ABSENCE'})
      }
      tellOfExcuse(school, excuse, section_id, user)
      return excuse
    },

    absenceExcuseDelete(call, {id}) {
      const {excuse} = excuseFor(call, id)
      takeBackNewsOf(call.school, id)
      return call.school.AbsenceExcuse.remove(excuse)
    },
  },

  controls: {
    /** A parent excuses a child for today. */
    excuseAsParent({schools: [school]}, given: {student_user_id: string; reason?: string}) {
      const {student_user_id, reason = 'موعد عند الطبيب'} = given
      const [student] = school!.StudentProfile.where({user_id: student_user_id})
      const excuse = addExcuse(school!, student!, {reason, from: school!.today, to: school!.today})
      tellOfExcuse(school!, excuse, student!.section_id, excuse.submitted_by)
      return excuse.id
    },
  },

  /** Some excuses wait for their answer, others have one; a few come with a doctor's note. */
  sample({full}, random) {
    const [today, yesterday, , , before] = lastSchoolDays(full, 5)
    const students = full.StudentProfile.all.filter(
      ({enrollment_date}, index) => index % 24 === 7 && enrollment_date! < full.today,
    )
    for (const [index, student] of students.entries()) {
      const from = [today, yesterday, before][index % 3]!
      const excuse = addExcuse(full, student, {
        reason: random.pick(reasons),
        from,
        to: index % 4 === 0 ? addDays(from, 2) : from,
        created_at: `${from}T05:${String(10 + index)}:00.000Z`,
      })
      if (index % 5 === 0)
        full.AbsenceExcuse.change(excuse, {attachments: attach(full, [addPhoto(full, 970 + index)])})
      if (from === today) continue
      const status = index % 7 === 1 ? 'REJECTED' : 'APPROVED'
      const head = full.User.where({role: 'GENERAL_SUPERVISOR'})[0]!
      full.AbsenceExcuse.change(excuse, {
        status,
        review_notes: status === 'REJECTED' ? 'يرجى إرفاق تقرير طبي' : null,
        reviewed_by_user_id: head.id,
        reviewed_at: `${from}T07:00:00.000Z`,
      })
    }
  },
}

const reasons = [
  'حرارة مرتفعة منذ الليل',
  'موعد عند طبيب الأسنان',
  'سفر عائلي إلى حلب',
  'ألم في المعدة',
  'زكام شديد',
]

const reviewed = {ar: 'رُوجع هذا العذر من قبل', en: 'This excuse has already been reviewed'}

const profileOf = ({StudentProfile}: School, {student_user_id}: AbsenceExcuse) =>
  StudentProfile.where({user_id: student_user_id})[0]

const classOn = (school: School, {student_user_id, date_from}: AbsenceExcuse) =>
  studentIn(school, student_user_id, yearOn(school, date_from)?.id ?? '').section_id

function excuseFor(call: Call, id: string) {
  call.requirePermission('ATTENDANCE_UPDATE')
  const excuse = call.school.AbsenceExcuse.get(id)
  return {excuse, section_id: studentOfUser(call, excuse.student_user_id).section_id}
}

function addExcuse(
  school: School,
  {user_id}: StudentProfile,
  {reason, from, to, created_at}: {reason: string; from: string; to: string; created_at?: string},
) {
  const parent = school.ParentStudent.where({student_user_id: user_id})[0]!
  return school.AbsenceExcuse.add({
    student_user_id: user_id,
    submitted_by_user_id: parent.parent_user_id,
    reason,
    status: 'PENDING',
    date_from: from,
    date_to: to,
    created_at,
  })
}

function tellOfExcuse(school: School, excuse: AbsenceExcuse, section_id: string | null, sender: User) {
  const name = fullNameOf(excuse.student)
  notify(school, staffOf(school, section_id, sender), {
    title: {ar: `عذر غياب: ${name}`, en: `Absence excuse: ${name}`},
    category: 'EXCUSE',
    event: 'excuse.submitted',
    entity_type: 'absence_excuse',
    entity_id: excuse.id,
    sender,
  })
}
