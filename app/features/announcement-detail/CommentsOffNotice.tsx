import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {chatSlashIcon} from '#/icons/chatSlashIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** Why there are no comments; a rating has none anywhere. */
export function CommentsOffNotice({post}: {post: AnnouncementDetails}) {
  const {t} = useTexts()
  const colors = useColors()
  if (post.type === 'RATING') return null
  return (
    <TintedNoticeRow icon={chatSlashIcon} text={t('ann.comments.disabledSchool')} color={colors.mutedText} />
  )
}
