import type {Announcement} from '../../service/schema.generated'

/** A post of one's own with comments that wait for approval or have not been seen. */
export const needsAttention = ({pending_reply_count, last_reply_at, sender_comments_seen_at}: Announcement) =>
  pending_reply_count > 0 || (last_reply_at ?? '') > (sender_comments_seen_at ?? '')
