import type {Call} from '../../service/Call'
import {filled, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {StudentEnrollInput, StudentProfile} from '../../service/schema.generated'
import {normalPhone} from '../../service/text'
import {enroll, sectionIn} from '../academic/classes'
import {addPayment, addPlanOfType} from '../fees/addPlan'
import {usualFeesOf} from '../fees/usualFee'
import {addUser} from '../people/addUser'
import {scopeOf} from '../people/scope'
import {customValues} from './customValues'
import {linkParent, parentFrom} from './parentLinks'

/** Adds a student with class, parents and fees, or nothing at all when something is refused. */
export function enrollStudent(call: Call, input: StudentEnrollInput) {
  const {school} = call
  const {first_name, last_name, avatar_file_id, parents, section_id, custom_fields, ...rest} = input
  const {bus_enrollment, enrollment_term_id, tuition_selections, discount_amount, ...fields} = rest
  const name = {first_name: filled('first_name', first_name), last_name: filled('last_name', last_name)}
  // Classes, rides and fees belong to a year.
  const {id: academic_year_id} = school.presentYear
  const section = section_id ? sectionIn(school, section_id, academic_year_id) : undefined
  const place = {grade_id: section?.grade_id ?? fields.grade_id ?? null, section_id: section_id ?? null}
  if (!scopeOf(call)(place)) throw invalid('grade_id', otherScope)
  checkCustomId(school, fields.custom_id)
  const drafts = parents ?? []
  for (const relationship of ['Father', 'Mother']) {
    if (drafts.filter(draft => draft.relationship === relationship).length > 1)
      throw invalid('parents', oneOfEach)
  }
  const phones = drafts.map(({phone}) => phone && normalPhone(phone))
  const second = phones.findIndex((phone, index) => phone && phones.indexOf(phone) < index)
  if (second > 0) throw invalid(`parents.${second}.phone`, samePhone)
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
  if (place.grade_id) enroll(school, student_user_id, place)
  if (enrollment_term_id) {
    for (const enrollment of school.StudentEnroll.where({student_user_id}))
      school.StudentEnroll.change(enrollment, {term_id: enrollment_term_id})
  }
  if (bus_enrollment) school.StudentEnroll.add({academic_year_id, student_user_id, mode: 'BUS'})
  const links = addParents.map((addParent, index) => {
    const {relationship, is_primary} = drafts[index]!
    return linkParent(school, {student_user_id, parent_user_id: addParent().id, relationship, is_primary})
  })
  const plans = addPlans(call, student, tuition_selections, discount_amount)
  return {student, tuition_plan: plans[0] ?? null, tuition_plans: plans, parents: links}
}

const nextNumber = ({StudentProfile}: School) =>
  String(Math.max(10_000, ...StudentProfile.all.map(({student_number}) => Number(student_number) || 0)) + 1)

/** Adds the chosen fees, or else the usual ones of the grade. */
function addPlans(
  call: Call,
  {user_id, grade_id}: StudentProfile,
  chosen: StudentEnrollInput['tuition_selections'],
  discount_amount: number | null | undefined,
) {
  const {school} = call
  const selections =
    chosen ?? usualFeesOf(school, grade_id).map(({id}) => ({template_id: id, discount_amount}))
  const place = {academic_year_id: school.presentYear.id, student_user_id: user_id}
  return selections.map(selection => {
    const template = school.TuitionTemplate.get(selection.template_id)
    const plan = addPlanOfType(school, template, place, {discount_amount: selection.discount_amount ?? 0})
    if ('first_payment_amount' in selection && selection.first_payment_amount) {
      addPayment(school, plan, call.user, {amount: selection.first_payment_amount})
    }
    return plan
  })
}

/** Refuses the ID of another student. */
export function checkCustomId(school: School, custom_id: string | null | undefined, own?: StudentProfile) {
  if (!custom_id?.trim()) return
  const others = school.StudentProfile.where({custom_id}).filter(student => student !== own)
  if (others.length > 0) throw invalid('custom_id', takenId)
}

const takenId = {ar: 'الرقم الخاص مستخدم لطالب آخر', en: 'Another student has this ID'}
const otherScope = {
  ar: 'اختر صفاً أو شعبة من مسؤوليتك',
  en: 'Choose a grade or section that is yours',
}
const samePhone = {
  ar: 'للأب والأم رقم واحد. أضف حساباً واحداً، واكتب اسم الآخر في بيانات الطالب.',
  en: 'Both parents have this number. Add one account, and write the other’s name in the student’s record.',
}
const oneOfEach = {ar: 'للطالب أب واحد وأم واحدة', en: 'A student has one father and one mother'}
