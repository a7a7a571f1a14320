import type {Call} from '../../service/Call'
import {forbidden, notFound} from '../../service/refusals'
import type {Announcement} from '../../service/schema.generated'
import {scopeOf} from '../people/scope'
import {audienceOf} from './postAudience'
import {concernsCaller, mayKnowPost, seesPost} from './seesPost'

/** Refuses drivers, and supervisors who see no students: they neither write to parents nor give points. */
export function requireRightToWrite(call: Call) {
  call.requirePermission('STUDENT_VIEW')
  if (call.user.role === 'DRIVER') throw forbidden()
}

const isSupervisor = ({user}: Pick<Call, 'user'>) =>
  user.role === 'GENERAL_SUPERVISOR' || user.role === 'SUPERVISOR'

/** Tells which posts are only to students of the caller's grades and sections. */
export function looksAfter(call: Pick<Call, 'school' | 'user'>): (post: Announcement) => boolean {
  const isInScope = scopeOf(call)
  return post => isSupervisor(call) && audienceOf(call.school, post).every(isInScope)
}

/** Tells which posts the caller may approve: posts of others, to students whom the caller sees and looks after. */
export function mayDecide(
  call: Pick<Call, 'school' | 'user' | 'permissions'>,
): (post: Announcement) => boolean {
  const {user, permissions} = call
  const isTheirs = looksAfter(call)
  const mayWrite = permissions.has('NOTIFICATION_SEND') && permissions.has('STUDENT_VIEW')
  return post => mayWrite && post.sender_user_id !== user.id && isTheirs(post)
}

/** Tells which posts a supervisor may read even before they are sent. */
export function overseesPost(call: Call): (post: Announcement) => boolean {
  const [concerns, mayKnow, decides] = [concernsCaller(call), mayKnowPost(call), mayDecide(call)]
  return post => isSupervisor(call) && ((mayKnow(post) && concerns(post)) || decides(post))
}

/** Not found for callers who may not see the post. */
export function postFor(call: Call, id: string) {
  const post = call.school.Announcement.get(id)
  if (!overseesPost(call)(post) && !seesPost(call)(post)) throw notFound()
  return post
}

/** Refuses all but the post's author and general supervisors. */
export function ownPostFor(call: Call, id: string) {
  const post = postFor(call, id)
  if (post.sender_user_id !== call.user.id && call.user.role !== 'GENERAL_SUPERVISOR') throw forbidden()
  return post
}

/** Refuses all but the post's author and supervisors. */
export function moderatedPostFor(call: Call, id: string) {
  const post = postFor(call, id)
  if (post.sender_user_id !== call.user.id && !isSupervisor(call)) throw forbidden()
  return post
}
