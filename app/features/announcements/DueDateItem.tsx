import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {CardMetaItem} from '#/features/announcements/CardMetaItem'
import {dueDateText} from '#/features/announcements/dueDateText'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** Nothing where the announcement names no day. */
export function DueDateItem({post}: {post: AnnouncementDetails}) {
  const text = dueDateText(post, useTexts())
  return text ? <CardMetaItem isBold icon={calendarBlankIcon} text={text} /> : null
}
