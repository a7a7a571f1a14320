import type {Call} from '../../service/Call'
import type {School} from '../../service/School'
import type {Announcement} from '../../service/schema.generated'
import {scopeOf} from '../people/scope'
import {audienceOf, idsOf} from './postAudience'

interface Place {
  readonly grade_id: string
  readonly section_id?: string
  readonly subject_id?: string
}

/** Tells which posts the caller's permissions allow: posts of others about single students need one. */
export function mayKnowPost({user, permissions}: Call): (post: Announcement) => boolean {
  return ({sender_user_id, target_scope}) =>
    target_scope !== 'STUDENT' || sender_user_id === user.id || permissions.has('STUDENT_VIEW')
}

/** Tells which posts concern the caller: own posts, posts to everybody, and posts to the caller's classes. */
export function concernsCaller(call: Call): (post: Announcement) => boolean {
  const {school, user} = call
  const isInScope = scopeOf(call)
  const taught = school.TeacherAssignment.where({teacher_user_id: user.id})
  const teaches = ({grade_id, section_id, subject_id}: Place) =>
    taught.some(
      assignment =>
        assignment.section.grade_id === grade_id &&
        (!section_id || assignment.section_id === section_id) &&
        (!subject_id || assignment.subject_id === subject_id),
    )
  const isTheirs = user.role === 'TEACHER' ? teaches : isInScope
  return post =>
    post.sender_user_id === user.id ||
    user.role === 'GENERAL_SUPERVISOR' ||
    post.target_scope === 'ALL' ||
    (user.role !== 'DRIVER' && placesOf(school, post).some(isTheirs))
}

/** Tells which posts the caller may read: own posts, and sent ones that concern the caller and are allowed. */
export function seesPost(call: Call): (post: Announcement) => boolean {
  const {id, role} = call.user
  const [concerns, mayKnow] = [concernsCaller(call), mayKnowPost(call)]
  const isShown = ({is_sent, is_hidden}: Announcement) =>
    is_sent && (!is_hidden || role === 'GENERAL_SUPERVISOR')
  return post => post.sender_user_id === id || (isShown(post) && mayKnow(post) && concerns(post))
}

function placesOf(school: School, post: Announcement): readonly Place[] {
  const areChildren = post.target_scope === 'STUDENT' || post.target_scope === 'TRIP'
  const children = areChildren ? audienceOf(school, post) : []
  const sections = [
    ...school.Section.these(idsOf(post.target_section_id, post.target_section_ids)),
    ...children.flatMap(({section_id}) => school.Section.find(section_id) ?? []),
  ]
  // Other posts may name a subject too, but are not for all of its students.
  const isForSubject = post.target_scope === 'SUBJECT'
  const subjects = isForSubject
    ? school.Subject.these(idsOf(post.target_subject_id, post.target_subject_ids))
    : []
  return [
    ...idsOf(post.target_grade_id, post.target_grade_ids).map(grade_id => ({grade_id})),
    ...sections.map(({id, grade_id}) => ({grade_id, section_id: id})),
    ...subjects.map(({id, grade_id}) => ({grade_id: grade_id ?? '', subject_id: id})),
  ]
}
