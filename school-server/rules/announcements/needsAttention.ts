import type {Announcement} from '../../service/schema.generated'

/** Whether a post has comments that wait for approval or that its author has not seen. */
export const needsAttention = ({pending_reply_count, last_reply_at, sender_comments_seen_at}: Announcement) =>
  pending_reply_count > 0 || (last_reply_at ?? '') > (sender_comments_seen_at ?? '')
