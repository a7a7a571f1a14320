import {addPhoto} from '../../sample/addPhoto'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, forbidden, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {
  StudentProfile,
  StudentUpdateRequest,
  StudentUpdateRequestChange,
  StudentUpdateRequestReviewInputAmendments,
} from '../../service/schema.generated'
import {notify} from '../messages/notify'
import {fullNameOf} from '../people/fullNameOf'
import {officeOf, seenStudentsOf, studentOfUser} from '../people/scope'
import {customValues} from './customValues'
import {parentsOf} from './parentLinks'

/** The fields that parents may ask to change, beside the photo and the school's own fields. */
const plainFields = [
  'date_of_birth',
  'gender',
  'nationality',
  'blood_type',
  'medical_notes',
  'address',
  'building',
  'father_first_name',
  'mother_first_name',
  'mother_last_name',
] as const

type PlainField = (typeof plainFields)[number]

export const rules: Rules = {
  computed: {
    StudentUpdateRequest: {
      student: ({student_user_id}, {StudentProfile}) =>
        StudentProfile.where({user_id: student_user_id})[0] ?? null,
    },
  },

  queries: {
    studentUpdateRequestList(call, {input}) {
      call.requirePermission('STUDENT_UPDATE')
      const seen = seenStudentsOf(call)
      const {status, student_user_id} = input ?? {}
      const requests = call.school.StudentUpdateRequest.where({status, student_user_id})
      return page(
        requests.filter(request => seen.has(request.student_user_id)),
        input,
        newestFirst,
      )
    },
  },

  mutations: {
    /** The changes of an approved request go into the student's record, with the office's corrections. */
    studentUpdateRequestReview(call, {input: {id, status, review_notes, amendments}}) {
      call.requirePermission('STUDENT_UPDATE')
      const {school, user} = call
      const request = school.StudentUpdateRequest.get(id)
      const student = studentOfUser(call, request.student_user_id)
      if (status !== 'APPROVED' && status !== 'REJECTED') throw invalid('status', noDecision)
      if (request.status !== 'PENDING') throw conflict(decided)
      const changes =
        status === 'APPROVED' ? request.changes.map(change => amended(change, amendments)) : request.changes
      if (status === 'APPROVED') applyChanges(school, student, changes)
      school.StudentUpdateRequest.change(request, {
        status,
        changes,
        review_notes: review_notes?.trim() || null,
        reviewed_by: user,
        reviewed_at: school.service.clock.instant(),
      })
      const name = fullNameOf(student.user)
      notify(school, parentsOf(school, student.user_id), {
        title:
          status === 'APPROVED'
            ? {ar: `عُدّلت بيانات ${name}`, en: `The details of ${name} were changed`}
            : {ar: `لم تُعدّل بيانات ${name}`, en: `The details of ${name} stay as they are`},
        ...(review_notes?.trim() && {body: {ar: review_notes, en: review_notes}}),
        category: 'ENROLLMENT',
        event: 'student_data.update_reviewed',
        entity_type: 'student_update_request',
        entity_id: id,
        target_student_user_id: student.user_id,
        sender: user,
      })
      return request
    },

    /** Parents without an account cannot be asked. */
    studentUpdateRequestNotify(call, {input}) {
      call.requirePermission('STUDENT_UPDATE')
      const {school, user} = call
      const requested: string[] = []
      const skipped: string[] = []
      for (const id of input.student_user_ids) {
        const student = studentOfUser(call, id)
        const parents = parentsOf(school, student.user_id).filter(({auth}) => auth)
        if (parents.length === 0) {
          skipped.push(id)
          continue
        }
        requested.push(id)
        const name = fullNameOf(student.user)
        notify(school, parents, {
          title: {ar: `راجعوا بيانات ${name}`, en: `Please check the details of ${name}`},
          category: 'ENROLLMENT',
          event: 'student_data.update_requested',
          target_student_user_id: id,
          sender: user,
        })
      }
      return {
        requested_student_user_ids: requested,
        skipped_student_user_ids: skipped,
        requested_count: requested.length,
        skipped_count: skipped.length,
      }
    },
  },

  controls: {
    /** A parent proposes other values for some fields of a child's record; null empties a field. */
    proposeAsParent({schools: [school]}, given: SampleProposal & {readonly student_user_id: string}) {
      const {student_user_id, ...proposal} = given
      if (!school!.settings.parent_student_edit_enabled) throw forbidden()
      const [student] = school!.StudentProfile.where({user_id: student_user_id})
      const request = propose(school!, student!, proposal)
      tellOffice(school!, request)
      return request.id
    },
  },

  /** Some requests wait for the office; older ones have been decided. */
  sample({full}) {
    const students = full.StudentProfile.all.filter((_, index) => index % 13 === 11)
    const [birthplace] = full.StudentCustomField.all
    const [head, deputy] = full.User.where({role: 'GENERAL_SUPERVISOR'})
    const {clock} = full.service
    for (const [index, student] of students.entries()) {
      const proposals = sampleProposals(full, student, index, birthplace!.id)
      const {before, ...proposal} = proposals[index % proposals.length]!
      if (before) full.StudentProfile.change(student, before)
      const isWaiting = index < proposals.length
      const hours = isWaiting ? 1 + index * 5 : 30 + index * 17
      const created_at = clock.inSeconds(-3600 * hours)
      const request = propose(full, student, {...proposal, created_at})
      if (isWaiting) {
        if (index < 2) tellOffice(full, request, created_at)
        continue
      }
      const status = index % 11 === 3 ? 'CANCELLED' : index % 6 === 1 ? 'REJECTED' : 'APPROVED'
      full.StudentUpdateRequest.change(request, {status})
      if (status === 'CANCELLED') continue
      if (status === 'APPROVED') applyChanges(full, student, request.changes)
      full.StudentUpdateRequest.change(request, {
        review_notes: status === 'REJECTED' ? 'يرجى إحضار إخراج قيد من النفوس' : null,
        reviewed_by: (index % 3 === 0 ? deputy : head) ?? head!,
        reviewed_at: clock.inSeconds(-3600 * (hours - 4)),
      })
    }
  },
}

const decided = {ar: 'بُتّ في هذا الطلب من قبل', en: 'This request has already been decided'}
const noDecision = {ar: 'الطلب يُقبل أو يُرفض', en: 'A request is approved or rejected'}
const wrongDay = {ar: 'أدخل تاريخاً صحيحاً', en: 'Enter a valid date'}
const wrongWord = {ar: 'اختر ذكر أو أنثى', en: 'Choose male or female'}

/** Values by field of the record. The school's own fields stand under `custom_field:` and their id. */
type Proposal = Readonly<Record<string, string | null>>

interface SampleProposal {
  readonly values: Proposal
  /** The parent who asks; the first one when left out. */
  readonly parent_user_id?: string
  readonly note?: string | undefined
  readonly created_at?: string
}

const ownField = 'custom_field:'

const isDay = (text: string) => /^\d{4}-\d{2}-\d{2}$/.test(text) && !Number.isNaN(Date.parse(text))

/** An amendment without a value empties the field. */
function amended(
  change: StudentUpdateRequestChange,
  amendments: readonly StudentUpdateRequestReviewInputAmendments[] | null | undefined,
): StudentUpdateRequestChange {
  const amendment = amendments?.find(
    ({field, custom_field_id}) =>
      field === change.field && (custom_field_id ?? null) === change.custom_field_id,
  )
  return amendment ? {...change, new_value: amendment.value?.trim() || null} : change
}

/** Makes all changes, or none when one is wrong. Fields that the school has deleted are skipped. */
function applyChanges(
  school: School,
  student: StudentProfile & {readonly id: string},
  changes: readonly StudentUpdateRequestChange[],
) {
  for (const {field, new_value} of changes) {
    if (field === 'date_of_birth' && new_value && !isDay(new_value)) throw invalid(field, wrongDay)
    if (field === 'gender' && new_value && !['MALE', 'FEMALE'].includes(new_value))
      throw invalid(field, wrongWord)
  }
  for (const {field, custom_field_id, new_value} of changes) {
    if (field === 'avatar_file_id') school.User.change(student.user, {avatar_file_id: new_value})
    else if (plainFields.includes(field as PlainField))
      school.StudentProfile.change(student, {[field]: new_value})
    else if (school.StudentCustomField.find(custom_field_id)) {
      const own = [{field_id: custom_field_id!, value: new_value ?? ''}]
      school.StudentProfile.change(student, {custom_fields: customValues(school, own, student.custom_fields)})
    }
  }
}

/** Replaces an earlier request of the same parent that still waits. */
function propose(school: School, student: StudentProfile, proposal: SampleProposal) {
  const {values, parent_user_id, note, created_at} = proposal
  const {user_id: student_user_id, user, custom_fields} = student
  const parents = parentsOf(school, student_user_id)
  const submitted_by = parents.find(({id}) => id === parent_user_id) ?? parents[0] ?? null
  for (const earlier of school.StudentUpdateRequest.where({student_user_id, submitted_by, status: 'PENDING'}))
    school.StudentUpdateRequest.change(earlier, {status: 'SUPERSEDED'})
  const changes = Object.entries(values).map(([key, new_value]) => {
    const custom_field_id = key.startsWith(ownField) ? key.slice(ownField.length) : null
    const own = custom_fields.find(({field_id}) => field_id === custom_field_id)
    return {
      field: custom_field_id ? 'custom_field' : key,
      custom_field_id,
      custom_field_name: school.StudentCustomField.find(custom_field_id)?.name ?? null,
      old_value:
        (custom_field_id
          ? own?.value
          : key === 'avatar_file_id'
            ? user.avatar_file_id
            : student[key as PlainField]) ?? null,
      new_value,
    }
  })
  return school.StudentUpdateRequest.add({
    student_user_id,
    status: 'PENDING',
    changes,
    note: note ?? null,
    submitted_by,
    created_at,
  })
}

function tellOffice(school: School, {id, student, submitted_by}: StudentUpdateRequest, at?: string) {
  const {user, user_id} = student!
  notify(school, officeOf(school, student!, 'STUDENT_UPDATE'), {
    title: {ar: `طلب تعديل بيانات: ${fullNameOf(user)}`, en: `Edit request: ${fullNameOf(user)}`},
    category: 'ENROLLMENT',
    event: 'student_data.update_submitted',
    entity_type: 'student_update_request',
    entity_id: id,
    target_student_user_id: user_id,
    ...(submitted_by && {sender: submitted_by}),
    ...(at && {at}),
  })
}

/** A request of each kind. `before` goes into the student's record first. */
const sampleProposals = (
  school: School,
  {date_of_birth}: StudentProfile,
  index: number,
  birthplace: string,
): readonly (SampleProposal & {readonly before?: Partial<StudentProfile>})[] => [
  {
    before: {date_of_birth: `${date_of_birth?.slice(0, 4)}-08-03`},
    values: {date_of_birth: `${date_of_birth?.slice(0, 4)}-03-08`},
    note: 'اليوم والشهر معكوسان في السجل، وهذا هو الصحيح بحسب إخراج القيد.',
  },
  {
    values: {address: 'دمشق، المزة، فيلات غربية، بناء 14، الطابق الثالث', building: 'المبنى الشرقي'},
    note: 'انتقلنا إلى بيت جديد.',
  },
  {
    values: {avatar_file_id: addPhoto(school, 700 + index, [320, 320])},
  },
  {
    before: {medical_notes: 'حساسية من البنسلين'},
    values: {medical_notes: null, blood_type: 'AB+'},
    note: 'أعدنا الفحص: لا حساسية من البنسلين. مرفق لدى الممرضة تقرير الطبيب.',
  },
  {
    values: {[ownField + birthplace]: 'حماة'},
  },
  {
    values: {mother_first_name: 'رؤى', mother_last_name: 'الحموي', father_first_name: 'عبد الرحمن'},
  },
  {
    before: {gender: 'MALE'},
    values: {gender: 'FEMALE', nationality: 'سورية'},
  },
  {
    values: {[`${ownField}gone`]: 'نعم', address: 'دمشق، باب توما، حارة الجورة'},
  },
]
