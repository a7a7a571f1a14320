import {showAppSnackbar} from '#/components/floating/snackbar'
import {IconButton} from '#/components/IconButton'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {saveOnce} from '#/components/saveOnce'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {editPost, openReport} from '#/features/announcements/openPost'
import {
  canOpenSeenReport,
  commentsSectionShown,
  isOwnAnnouncement,
  mayEditPost,
  opensRoster,
} from '#/features/announcements/postRights'
import {bellIcon} from '#/icons/bellIcon'
import {bellSlashIcon} from '#/icons/bellSlashIcon'
import {calendarStarIcon} from '#/icons/calendarStarIcon'
import {chartBarHorizontalIcon} from '#/icons/chartBarHorizontalIcon'
import {chatSlashIcon} from '#/icons/chatSlashIcon'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {eyeIcon} from '#/icons/eyeIcon'
import {medalIcon} from '#/icons/medalIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {trophyIcon} from '#/icons/trophyIcon'
import {isCurrentUserTeacher, isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

const eventTypes: readonly string[] = ['EVENT', 'TRIP', 'ACTIVITY', 'MEETING']

interface AnnouncementActionsMenuProps {
  post: AnnouncementDetails
  /** The page shows the students' points itself. */
  isRoster?: boolean
}

/** The menu of the announcement on the page. */
export function AnnouncementActionsMenu({post, isRoster = false}: AnnouncementActionsMenuProps) {
  const {t} = useTexts()
  const session = useSession()
  const detail = useHolder(NotificationDetailBloc)
  const {achievementsModuleVisible} = useHolderState(detail)
  const isHead = isGeneralSupervisorSession(session)
  useLoad(() => isHead && detail.loadParentHome(), [isHead])
  const {id, type, is_achievement: isAchievement, in_events: isInEvents} = post
  const mayEdit = mayEditPost(post, session)
  const hasReports = canOpenSeenReport(post, session)
  const mayClose = isOwnAnnouncement(post, session) || isHead
  return (
    <>
      <FollowButton post={post} />
      <MoreOptionsButton
        items={[
          mayEdit && {
            icon: pencilSimpleIcon,
            label: t('ann.menu.edit'),
            onPress: () => void editPost(post, session),
          },
          hasReports && {
            icon: eyeIcon,
            label: t('ann.seen.title'),
            onPress: () => void openReport('seen-report', post, session),
          },
          hasReports &&
            (type === 'RATING' || type === 'POLL') && {
              icon: chartBarHorizontalIcon,
              label: t('ann.responses.title'),
              onPress: () => void openReport('responses-report', post, session),
            },
          mayClose &&
            commentsSectionShown(post.type, session) &&
            post.comments_mode !== 'CLOSED' &&
            post.target_scope !== 'STUDENT' && {
              icon: chatSlashIcon,
              label: t('ann.comments.close'),
              onPress: () => void detail.closeComments(),
            },
          isHead &&
            achievementsModuleVisible && {
              icon: medalIcon,
              label: t(isAchievement ? 'post.achievement.remove' : 'post.achievement.toggle'),
              onPress: () => void detail.setFlag('is_achievement', !isAchievement),
            },
          mayEdit &&
            eventTypes.includes(type) && {
              icon: calendarStarIcon,
              label: t(isInEvents ? 'post.events.remove' : 'post.events.add'),
              onPress: () => void detail.setFlag('in_events', !isInEvents),
            },
          !isRoster &&
            opensRoster(post, session) && {
              icon: trophyIcon,
              label: t('challenge.roster.title'),
              onPress: () => void service(Router).push('/supervisor/challenges/roster', {announcementId: id}),
            },
          isHead && {
            icon: clockCounterClockwiseIcon,
            label: t('ann.audit.title'),
            onPress: () => void service(Router).push('/supervisor/announcements/audit', {announcementId: id}),
          },
        ]}
      />
    </>
  )
}

/** The writer hears of comments anyway. */
function FollowButton({post}: {post: AnnouncementDetails}) {
  const {t} = useTexts()
  const session = useSession()
  const detail = useHolder(NotificationDetailBloc)
  const isFollowing = post.viewer_is_following
  const isOffered =
    !isOwnAnnouncement(post, session) &&
    !isCurrentUserTeacher(session) &&
    commentsSectionShown(post.type, session)
  if (!isOffered) return null
  const toggle = () =>
    saveOnce('comment-follow', post.id, async () => {
      await detail.setFollowing(!isFollowing)
      showAppSnackbar(t(isFollowing ? 'ann.follow.offSnack' : 'ann.follow.onSnack'))
    })
  return (
    <IconButton
      icon={isFollowing ? bellSlashIcon : bellIcon}
      label={t(isFollowing ? 'ann.unfollow' : 'ann.follow')}
      onPress={() => void toggle()}
    />
  )
}
