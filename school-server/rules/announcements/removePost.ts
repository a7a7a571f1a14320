import type {School} from '../../service/School'
import type {Announcement} from '../../service/schema.generated'
import {takeBackNewsOf} from '../messages/notify'

/** Also removes the post's comments, points and notices. */
export function removePost(school: School, post: Announcement): Announcement {
  const {id} = post
  school.AnnouncementReply.removeWhere({announcement_id: id})
  school.ChallengePoint.removeWhere({announcement_id: id})
  takeBackNewsOf(school, id)
  return school.Announcement.remove(school.Announcement.get(id))
}
