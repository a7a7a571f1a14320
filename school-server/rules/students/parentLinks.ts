import type {Call} from '../../service/Call'
import {conflict, filled, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {ParentStudent, StudentEnrollInputParents, User} from '../../service/schema.generated'
import {addUser} from '../people/addUser'
import {accountFor} from '../people/contactData'

/**
 * A parent whom the school knows, or a new one. All is checked at once, and the returned function adds the parent.
 * `nameOf` tells how a field is called in the caller's input.
 */
export function parentFrom(
  call: Call,
  draft: StudentEnrollInputParents,
  nameOf = (field: string) => field,
): () => User {
  const {school, service} = call
  if (draft.parent_user_id) {
    const parent = school.User.get(draft.parent_user_id)
    if (parent.role !== 'PARENT') throw invalid(nameOf('parent_user_id'), notAParent)
    return () => parent
  }
  const first_name = filled(nameOf('first_name'), draft.first_name)
  const known = service.accounts.withPhone(filled(nameOf('phone'), draft.phone))
  const parent = known && school.User.where({role: 'PARENT'}).find(({auth}) => auth === known)
  if (parent && draft.link_existing) return () => parent
  const addAccount = accountFor(call, 'PARENT', draft, nameOf)
  const last_name = draft.last_name?.trim() ?? ''
  return () => addUser(school, {role: 'PARENT', first_name, last_name}, addAccount())
}

export const parentsOf = ({ParentStudent}: School, student_user_id: string): readonly User[] =>
  ParentStudent.where({student_user_id}).map(({parent}) => parent)

interface Link {
  readonly parent_user_id: string
  readonly student_user_id: string
  readonly relationship?: string | null | undefined
  readonly is_primary?: boolean | null | undefined
}

export function linkParent(school: School, {is_primary, ...link}: Link): ParentStudent {
  const {parent_user_id, student_user_id} = link
  if (school.ParentStudent.count({parent_user_id, student_user_id}) > 0) throw conflict(linkedAlready)
  checkRelationship(school, link)
  const added = school.ParentStudent.add({...link, relationship: link.relationship ?? null})
  if (is_primary) makePrimary(school, added)
  keepNameInRecord(school, added)
  return added
}

/** A student has one father and one mother. */
export function checkRelationship(
  school: School,
  {relationship, student_user_id}: Pick<Link, 'relationship' | 'student_user_id'>,
  own?: ParentStudent,
) {
  if (relationship !== 'Father' && relationship !== 'Mother') return
  const others = school.ParentStudent.where({student_user_id, relationship}).filter(other => other !== own)
  if (others.length > 0) throw invalid('relationship', relationship === 'Father' ? hasFather : hasMother)
}

/** Makes this parent the only one whom the school calls first. */
export function makePrimary(school: School, link: ParentStudent) {
  const {ParentStudent} = school
  for (const other of ParentStudent.where({student_user_id: link.student_user_id, is_primary: true})) {
    ParentStudent.change(other, {is_primary: false})
  }
  ParentStudent.change(ParentStudent.get(link.id), {is_primary: true})
}

/** Copies the parent's name into the student's record, which has the parents' names too. */
export function keepNameInRecord(school: School, {student_user_id, relationship, parent}: ParentStudent) {
  const [student] = school.StudentProfile.where({user_id: student_user_id})
  if (!student || !parent.first_name) return
  if (relationship === 'Father') school.StudentProfile.change(student, {father_first_name: parent.first_name})
  if (relationship === 'Mother') {
    const {first_name, last_name} = parent
    school.StudentProfile.change(student, {mother_first_name: first_name, mother_last_name: last_name})
  }
}

const notAParent = {ar: 'هذا الحساب ليس لولي أمر', en: 'This account is not a parent’s'}
const linkedAlready = {
  ar: 'ولي الأمر مرتبط بهذا الطالب من قبل',
  en: 'This parent is linked to the student already',
}
const hasFather = {ar: 'للطالب أب مسجّل', en: 'The student has a father already'}
const hasMother = {ar: 'للطالب أم مسجّلة', en: 'The student has a mother already'}
