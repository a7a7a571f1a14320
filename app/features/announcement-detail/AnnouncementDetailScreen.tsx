import {useEffect} from 'react'
import {View} from 'react-native'
import {HolderList} from '#/components/HolderList'
import {HolderView} from '#/components/HolderView'
import {Screen} from '#/components/Screen'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {AnnouncementActionsMenu} from '#/features/announcement-detail/AnnouncementActionsMenu'
import {AnnouncementCommentCard} from '#/features/announcement-detail/AnnouncementCommentCard'
import {AnnouncementCommentComposer} from '#/features/announcement-detail/AnnouncementCommentComposer'
import {CommentsOffNotice} from '#/features/announcement-detail/CommentsOffNotice'
import {NotificationDetailBloc, shownReplies} from '#/features/announcement-detail/NotificationDetailBloc'
import {PostContent} from '#/features/announcement-detail/PostContent'
import {SentInSight} from '#/features/announcement-detail/SentInSight'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {
  canCommentOnAnnouncement,
  commentsSectionShown,
  opensRoster,
} from '#/features/announcements/postRights'
import {chatCircleIcon} from '#/icons/chatCircleIcon'
import {lockSimpleIcon} from '#/icons/lockSimpleIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The announcement to show: its id, or the record that another page already has. */
export type AnnouncementDetailArguments =
  {readonly notification: AnnouncementDetails} | {readonly notificationId: string}

/** One announcement with all that belongs to it: files, answers, readers and comments. */
export function AnnouncementDetailScreen({extra}: ScreenProps<AnnouncementDetailArguments>) {
  const {t} = useTexts()
  const session = useSession()
  const detail = useHolder(NotificationDetailBloc)
  const {post} = useHolderState(detail)
  const known = 'notification' in extra ? extra.notification : undefined
  const id = 'notification' in extra ? extra.notification.id : extra.notificationId
  useLoad(() => detail.loadNotificationDetail(id, known), [id, known])
  useReturn(() => detail.refresh())
  useHandOver(post)
  return (
    <Screen title={t('notif.detail.title')} actions={post ? <AnnouncementActionsMenu post={post} /> : null}>
      {post && commentsSectionShown(post.type, session) ? (
        <Comments post={post} />
      ) : (
        <HolderView holder={detail} parts={['post']} rowHeight={140}>
          {() => (post ? <SilentPost post={post} /> : null)}
        </HolderView>
      )}
      {post && canCommentOnAnnouncement(post, session) ? (
        <AnnouncementCommentComposer postId={post.id} />
      ) : null}
    </Screen>
  )
}

/** Notices of a challenge open this page, too: it leads on to the students' points. */
function useHandOver(post: AnnouncementDetails | undefined) {
  const session = useSession()
  const challengeId = post && opensRoster(post, session) ? post.id : undefined
  const leave = useLeavePage()
  useEffect(() => {
    if (!challengeId) return
    leave(() => service(Router).replace('/supervisor/challenges/roster', {announcementId: challengeId}))
  }, [challengeId])
}

function Comments({post}: {post: AnnouncementDetails}) {
  const {t} = useTexts()
  const colors = useColors()
  const detail = useHolder(NotificationDetailBloc)
  const comments = useHolderState(detail)
  const {total} = comments.replies
  return (
    <HolderList
      holder={detail}
      part="replies"
      extras={['post']}
      select={() => shownReplies(comments)}
      rowHeight={96}
      intro={
        <View style={{gap: space.large, marginBottom: space.medium}}>
          <PostContent post={post} />
          <View style={beside.small}>
            <Text role="heading" variant="subtitle">
              {t(post.type === 'INTERNAL' ? 'ann.audit.commentsMode' : 'notif.comments')}
            </Text>
            {total > 0 ? <Text tone="muted">{total}</Text> : null}
          </View>
          {post.comments_mode === 'CLOSED' ? (
            <TintedNoticeRow
              icon={lockSimpleIcon}
              text={t('ann.comments.closedNote')}
              color={colors.mutedText}
            />
          ) : null}
        </View>
      }
      empty={{icon: chatCircleIcon, message: t('notif.comments.empty')}}
      footer={
        <View>
          <SentInSight />
        </View>
      }
      onRefresh={() => detail.markSeen()}
      nameOf={({sender}) => (sender ? fullNameOf(sender) : t('notif.comments.anonymous'))}
      row={comment => (
        <View>
          <AnnouncementCommentCard post={post} comment={comment} />
          <SentInSight id={comment.id} />
        </View>
      )}
    />
  )
}

/** An announcement without comments. */
const SilentPost = ({post}: {post: AnnouncementDetails}) => (
  <View style={stacked.large}>
    <PostContent post={post} />
    <CommentsOffNotice post={post} />
  </View>
)
