import {addPayment, addPlanOfType} from '../addPlan'
import {ridesAlong} from '../buses'
import type {Call} from '../Call'
import {customValues} from '../customValues'
import {findStudents} from '../findStudents'
import {newestFirst, page} from '../lists'
import {linkParent, parentFrom} from '../parents'
import {placeStudent} from '../placeStudent'
import {postsAbout} from '../postsAbout'
import type {Rules} from '../Rules'
import {filled, invalid} from '../refusals'
import type {School} from '../School'
import {addUser} from '../sample/people'
import type {StudentEnroll, StudentEnrollInput, StudentProfile} from '../schema.generated'
import {scopeOf, studentFor, studentScopeOf} from '../scope'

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

    /** Whoever marks a class needs to know who is in it. */
    studentList(call, {input}) {
      call.requirePermission('STUDENT_VIEW', 'ATTENDANCE_RECORD', 'MARK_CREATE')
      return page(
        findStudents(call.school, input.filter ?? {}).filter(studentScopeOf(call)),
        input,
        newestFirst,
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
      if (clear_avatar) school.User.change(student.user, {avatar_file_id: null})
      else if (avatar_file_id) school.User.change(student.user, {avatar_file_id})
      const values = custom_fields && customValues(school, custom_fields, student.custom_fields)
      school.StudentProfile.change(student, {...fields, custom_fields: values})
      if (section_id) placeStudent(school, student, school.Section.get(section_id))
      return student
    },

    studentEnroll(call, {input}) {
      call.requirePermission('STUDENT_CREATE')
      const {school} = call
      const {first_name, last_name, avatar_file_id, parents, section_id, custom_fields, ...rest} = input
      const {bus_enrollment, enrollment_term_id, tuition_selections, discount_amount, ...fields} = rest
      const name = {first_name: filled('first_name', first_name), last_name: filled('last_name', last_name)}
      const section = section_id ? school.Section.get(section_id) : undefined
      const place = {grade_id: section?.grade_id ?? fields.grade_id ?? null, section_id: section_id ?? null}
      if (!scopeOf(call)(place)) throw invalid('grade_id', otherScope)
      checkCustomId(school, fields.custom_id)
      const drafts = parents ?? []
      for (const relationship of ['Father', 'Mother']) {
        if (drafts.filter(draft => draft.relationship === relationship).length > 1)
          throw invalid('parents', oneOfEach)
      }
      const addParents = drafts.map((draft, index) =>
        parentFrom(call, draft, field => `parents.${index}.${field}`),
      )

      const user = addUser(school, {role: 'STUDENT', ...name, avatar_file_id: avatar_file_id ?? null})
      const student = school.StudentProfile.add({
        ...fields,
        user_id: user.id,
        student_number: fields.student_number ?? nextNumber(school),
        custom_fields: customValues(school, custom_fields ?? []),
        enrollment_date: fields.enrollment_date ?? school.today,
        is_active: true,
      })
      const student_user_id = user.id
      if (section) placeStudent(school, student, section)
      else if (fields.grade_id)
        addEnrollment(school, {student_user_id, mode: 'GRADE', grade_id: fields.grade_id})
      if (enrollment_term_id) {
        for (const enrollment of school.StudentEnroll.where({student_user_id}))
          school.StudentEnroll.change(enrollment, {term_id: enrollment_term_id})
      }
      if (bus_enrollment) addEnrollment(school, {student_user_id, mode: 'BUS'})
      const links = addParents.map((addParent, index) => {
        const {relationship, is_primary} = drafts[index]!
        return linkParent(school, {student_user_id, parent_user_id: addParent().id, relationship, is_primary})
      })
      const plans = addPlans(call, student, tuition_selections, discount_amount)
      return {student, tuition_plan: plans[0] ?? null, tuition_plans: plans, parents: links}
    },
  },
}

const addEnrollment = (
  school: School,
  enrollment: Pick<StudentEnroll, 'student_user_id' | 'mode'> & Partial<StudentEnroll>,
) => school.StudentEnroll.add({academic_year_id: school.currentYear!.id, ...enrollment})

const nextNumber = ({StudentProfile}: School) =>
  String(Math.max(10_000, ...StudentProfile.all.map(({student_number}) => Number(student_number) || 0)) + 1)

/** The fees that were chosen, or else those that every student of the grade has. */
function addPlans(
  call: Call,
  {user_id, grade_id}: StudentProfile,
  chosen: StudentEnrollInput['tuition_selections'],
  discount_amount: number | null | undefined,
) {
  const {school} = call
  const usual = school.TuitionTemplate.where({grade_id, is_default: true, is_active: true})
  const selections = chosen ?? (grade_id ? usual.map(({id}) => ({template_id: id, discount_amount})) : [])
  const place = {academic_year_id: school.currentYear!.id, student_user_id: user_id}
  return selections.map(selection => {
    const template = school.TuitionTemplate.get(selection.template_id)
    const plan = addPlanOfType(school, template, place, {discount_amount: selection.discount_amount ?? 0})
    if ('first_payment_amount' in selection && selection.first_payment_amount) {
      addPayment(school, plan, call.user, {amount: selection.first_payment_amount})
    }
    return plan
  })
}

function checkCustomId(school: School, custom_id: string | null | undefined, own?: StudentProfile) {
  if (!custom_id?.trim()) return
  const others = school.StudentProfile.where({custom_id}).filter(student => student !== own)
  if (others.length > 0) throw invalid('custom_id', takenId)
}

const takenId = {ar: 'الرقم الخاص مستخدم لطالب آخر', en: 'Another student has this ID'}
const otherScope = {
  ar: 'اختر صفاً أو شعبة من مسؤوليتك',
  en: 'Choose a grade or section that is yours',
}
const oneOfEach = {ar: 'للطالب أب واحد وأم واحدة', en: 'A student has one father and one mother'}

/** The students that a list asks for, in the order in which they came to the school. */
