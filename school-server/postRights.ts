import type {Call} from './Call'
import {audienceOf} from './postAudience'
import {forbidden, notFound} from './refusals'
import type {Announcement} from './schema.generated'
import {scopeOf} from './scope'
import {mayKnowPost, seesPost} from './seesPost'

const isSupervisor = ({user}: Pick<Call, 'user'>) =>
  user.role === 'GENERAL_SUPERVISOR' || user.role === 'SUPERVISOR'

/** Tells which posts the caller may agree to: those of others, to people who are all theirs. */
export function mayDecide(
  call: Pick<Call, 'school' | 'user' | 'permissions'>,
): (post: Announcement) => boolean {
  const isInScope = scopeOf(call)
  return post =>
    isSupervisor(call) &&
    call.permissions.has('NOTIFICATION_SEND') &&
    post.sender_user_id !== call.user.id &&
    audienceOf(call.school, post).every(isInScope)
}

/** Supervisors also read what is not sent yet. For those who may not see a post, there is none. */
export function postFor(call: Call, id: string) {
  const post = call.school.Announcement.get(id)
  const isForSupervisor = isSupervisor(call) && (mayKnowPost(call)(post) || mayDecide(call)(post))
  if (!isForSupervisor && !seesPost(call)(post)) throw notFound()
  return post
}

/** The announcement, for its author and general supervisors alone. */
export function ownPostFor(call: Call, id: string) {
  const post = postFor(call, id)
  if (post.sender_user_id !== call.user.id && call.user.role !== 'GENERAL_SUPERVISOR') throw forbidden()
  return post
}

/** For whoever wrote it and for supervisors. */
export function moderatedPostFor(call: Call, id: string) {
  const post = postFor(call, id)
  if (post.sender_user_id !== call.user.id && !isSupervisor(call)) throw forbidden()
  return post
}
