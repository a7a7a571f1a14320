import type {Call} from '../../service/Call'
import {forbidden, notFound} from '../../service/refusals'
import type {Announcement} from '../../service/schema.generated'
import {scopeOf} from '../people/scope'
import {audienceOf} from './postAudience'
import {concernsCaller, mayKnowPost, seesPost} from './seesPost'

type Caller = Pick<Call, 'school' | 'user' | 'permissions'>

const isSupervisor = ({user}: Pick<Call, 'user'>) =>
  user.role === 'GENERAL_SUPERVISOR' || user.role === 'SUPERVISOR'

/** Everybody may write to parents but drivers, and supervisors who see no students. */
const mayWrite = ({user, permissions}: Caller) =>
  user.role !== 'DRIVER' && (user.role !== 'SUPERVISOR' || permissions.has('STUDENT_VIEW'))

export function requireRightToWrite(call: Call) {
  if (!mayWrite(call)) throw forbidden()
}

/** Whether the caller's words may reach parents before somebody else has read them. */
export const maySend = ({permissions}: Caller) => permissions.has('NOTIFICATION_SEND')

/** Tells which posts the caller may approve: posts of others, to students of the caller's grades and sections. */
export function mayDecide(caller: Caller): (post: Announcement) => boolean {
  const isInScope = scopeOf(caller)
  const isTrusted = isSupervisor(caller) && mayWrite(caller) && maySend(caller)
  return post =>
    isTrusted && post.sender_user_id !== caller.user.id && audienceOf(caller.school, post).every(isInScope)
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
