import {View} from 'react-native'
import {Button} from '#/components/Button'
import {ErrorNotice} from '#/components/ErrorNotice'
import {FoldingSection} from '#/components/FoldingSection'
import {RowName} from '#/components/rowName'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {AnnouncementCommentCard} from '#/features/announcement-detail/AnnouncementCommentCard'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {chatCircleIcon} from '#/icons/chatCircleIcon'
import {lockSimpleIcon} from '#/icons/lockSimpleIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

/** An announcement's comments on a page whose main content is another: folded until they are wanted. */
export function AnnouncementCommentsSection({post}: {post: AnnouncementDetails}) {
  const {t} = useTexts()
  const colors = useColors()
  const detail = useHolder(NotificationDetailBloc)
  const {replies, loads} = useHolderState(detail)
  const {items, total} = replies
  const failure = [loads.replies, loads['replies.more']].find(load => load?.status === 'failure')
  return (
    <FoldingSection
      icon={chatCircleIcon}
      title={t('notif.comments')}
      summary={total > 0 ? `${total}` : t('notif.comments.empty')}
    >
      {post.comments_mode === 'CLOSED' ? (
        <TintedNoticeRow icon={lockSimpleIcon} text={t('ann.comments.closedNote')} color={colors.mutedText} />
      ) : null}
      {failure ? <ErrorNotice error={failure.error} onRetry={() => detail.reload('replies')} /> : null}
      {total === 0 && !failure ? <Text tone="muted">{t('notif.comments.empty')}</Text> : null}
      <View style={stacked.small}>
        {items.map(comment => (
          <RowName
            key={comment.id}
            name={comment.sender ? fullNameOf(comment.sender) : t('notif.comments.anonymous')}
          >
            <AnnouncementCommentCard post={post} comment={comment} />
          </RowName>
        ))}
      </View>
      {items.length < total ? (
        <Button
          look="plain"
          label={t('notif.comments.loadMore')}
          isBusy={loads['replies.more']?.status === 'loading'}
          onPress={() => void detail.loadMore('replies')}
        />
      ) : null}
    </FoldingSection>
  )
}
