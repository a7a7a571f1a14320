import type {School} from '../../service/School'
import type {SchoolNotificationType} from '../../service/schema.generated'
import {idsOf} from './postAudience'

/** The sent posts of one type about one student. */
export const postsAbout = ({Announcement}: School, student_user_id: string, type: SchoolNotificationType) =>
  Announcement.where({type, is_sent: true}).filter(post =>
    idsOf(post.target_student_user_id, post.target_student_user_ids).includes(student_user_id),
  )
