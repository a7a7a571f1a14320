import type {School} from '../../service/School'
import type {Announcement} from '../../service/schema.generated'
import {notify} from '../messages/notify'
import {showNews} from './postLife'

/** Sends a post to parents. The staff get a notice of posts to the whole school. */
export function sendPost(school: School, post: Announcement, sent_at = school.service.clock.instant()) {
  school.Announcement.change(school.Announcement.get(post.id), {
    is_sent: true,
    sent_at,
    last_activity_at: sent_at,
  })
  showNews(school, post)
  if (post.target_scope !== 'ALL') return
  const staff = school.User.where({status: 'ACTIVE'}).filter(
    ({id, role}) => role !== 'PARENT' && role !== 'STUDENT' && id !== post.sender_user_id,
  )
  notify(school, staff, {
    title: {ar: post.title, en: post.title_en ?? post.title},
    category: 'ANNOUNCEMENT',
    entity_type: 'announcement',
    entity_id: post.id,
    ...(post.sender && {sender: post.sender}),
  })
}
