import {formatDateMedium} from '#/components/format/dates'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {MetaItem} from '#/features/announcements/MetaItem'
import {dueDateLabel} from '#/features/announcements/postLook'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** The day that an announcement names, and what happens then; nothing where it names none. */
export function DueDateItem({post}: {post: AnnouncementDetails}) {
  const {t, language} = useTexts()
  if (!post.due_date) return null
  const date = formatDateMedium(post.due_date, language)
  return <MetaItem isBold icon={calendarBlankIcon} text={`${t(dueDateLabel(post))}: ${date}`} />
}
