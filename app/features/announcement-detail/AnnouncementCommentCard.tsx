import {View} from 'react-native'
import {listText} from '#/components/format/listText'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TimeAgo} from '#/components/TimeAgo'
import {WrittenText} from '#/components/WrittenText'
import type {AnnouncementReply} from '#/features/announcement-detail/AnnouncementRepliesRepository'
import {CommentMenu} from '#/features/announcement-detail/CommentMenu'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {isOwnAnnouncement} from '#/features/announcements/postRights'
import {safetyReasonLabel} from '#/features/safety/openContentReportSheet'
import {flagIcon} from '#/icons/flagIcon'
import {AttachmentsSection} from '#/school/files/AttachmentsSection'
import {attachmentItem} from '#/school/files/attachmentItem'
import {fullNameOf} from '#/session/fullNameOf'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {columns, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface AnnouncementCommentCardProps {
  post: AnnouncementDetails
  comment: AnnouncementReply
}

/** A comment on an announcement. */
export function AnnouncementCommentCard({post, comment}: AnnouncementCommentCardProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const {body, status, sender, sender_is_staff: isStaff, created_at, attachments} = comment
  const name = (sender && fullNameOf(sender)) || t('notif.comments.anonymous')
  const isWaiting = status === 'PENDING'
  return (
    <SurfaceCard
      padding={space.medium}
      trailing={<CommentMenu post={post} comment={comment} />}
      style={
        isWaiting && {
          borderWidth: 1,
          borderColor: colors.warning,
          backgroundColor: withOpacity(colors.warning, 0.08),
        }
      }
    >
      <View style={columns.medium}>
        <InitialsAvatar name={name} radius={18} />
        <View style={{flex: 1, gap: space.tiny, opacity: status === 'HIDDEN' ? 0.6 : 1}}>
          <View style={[wrapped.small, {rowGap: 0}]}>
            <Text weight="medium">{name}</Text>
            <TimeAgo time={created_at} />
          </View>
          <View style={wrapped.tight}>
            {isStaff ? <StatusChip isDense label={t('ann.comments.staff')} color={colors.brand} /> : null}
            {isWaiting ? (
              <StatusChip isDense label={t('notif.approval.pending')} color={colors.warning} />
            ) : null}
            {status === 'HIDDEN' ? (
              <StatusChip isDense label={t('ann.comments.hidden')} color={colors.mutedText} />
            ) : null}
            <Complaints post={post} comment={comment} />
          </View>
          {body ? <WrittenText text={body} /> : null}
          <AttachmentsSection isCompact attachments={attachments.map(attachmentItem)} />
        </View>
      </View>
    </SurfaceCard>
  )
}

/** Reports of the comment, with their reasons, for users who can act on them. */
function Complaints({post, comment}: AnnouncementCommentCardProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const session = useSession()
  const {report_count: count, report_reasons: reasons, author_comment_blocked: isBlocked} = comment
  if (isCurrentUserTeacher(session) && !isOwnAnnouncement(post, session)) return null
  const names = listText(
    reasons.map(reason => t(safetyReasonLabel(reason))),
    texts,
  )
  return (
    <>
      {isBlocked ? <StatusChip isDense label={t('safety.blockedPill')} color={colors.error} /> : null}
      {count > 0 ? (
        <StatusChip isDense icon={flagIcon} label={t('safety.reportedPill', {count})} color={colors.error} />
      ) : null}
      {names ? (
        <Text variant="caption" tone="muted">
          {t('safety.reasonsLabel', {reasons: names})}
        </Text>
      ) : null}
    </>
  )
}
