import {View} from 'react-native'
import {formatDateMedium} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'
import {IconLine} from '#/components/IconLine'
import {MarkupTextView} from '#/components/rich-text/MarkupTextView'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {type AnnouncementDetails, bodyFor, titleFor} from '#/features/announcements/AnnouncementDetails'
import {dueDateText} from '#/features/announcements/dueDateText'
import {postTypeLabelFor} from '#/features/announcements/postTypeLabelFor'
import {targetSummaryLabel} from '#/features/announcements/targetSummaryLabel'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {clockIcon} from '#/icons/clockIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {AttachmentsSection} from '#/school/files/AttachmentsSection'
import {attachmentItem} from '#/school/files/attachmentItem'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

/** An announcement to look at, without its answers and comments. */
export function OnThisDayPostPreview({post}: {post: AnnouncementDetails}) {
  const texts = useTexts()
  const {language} = texts
  const colors = useColors()
  const body = bodyFor(post, language)
  const dueDate = dueDateText(post, texts)
  const times = [post.start_time, post.end_time].filter(Boolean).join(' — ')
  return (
    <View style={stacked.medium}>
      <View style={wrapped.small}>
        <StatusChip label={postTypeLabelFor(post, texts)} color={colors.brand} />
        <StatusChip label={targetSummaryLabel(post, texts)} color={colors.mutedText} />
      </View>
      <Text variant="subtitle" weight="bold">
        {titleFor(post, language)}
      </Text>
      {body ? <MarkupTextView isArticle body={body} /> : null}
      <IconLine
        variant="label"
        icon={clockCounterClockwiseIcon}
        text={formatDateMedium(post.sent_at ?? post.created_at, language)}
      />
      {dueDate ? <IconLine variant="label" icon={calendarBlankIcon} text={dueDate} /> : null}
      {times ? <IconLine variant="label" icon={clockIcon} text={isolatedText(times)} /> : null}
      {post.location ? <IconLine variant="label" icon={mapPinIcon} text={post.location} /> : null}
      <AttachmentsSection isCompact attachments={post.attachments.map(attachmentItem)} />
    </View>
  )
}
