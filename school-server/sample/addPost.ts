import type {School} from '../service/School'
import type {Announcement} from '../service/schema.generated'

/** A post to the whole school. Without `sent_at` it has not been sent yet. */
export function addPost(school: School, post: Partial<Announcement>): Announcement {
  return school.Announcement.add({
    behavior_kind: 'NEUTRAL',
    target_scope: 'ALL',
    comments_mode: 'OPEN',
    visible_to_parents: true,
    is_sent: Boolean(post.sent_at),
    ...(post.sent_at && {created_at: post.sent_at, last_activity_at: post.sent_at}),
    ...post,
  })
}
