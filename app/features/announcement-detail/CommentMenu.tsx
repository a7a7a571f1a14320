import {type Question, showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {saveOnce} from '#/components/saveOnce'
import type {AnnouncementReply} from '#/features/announcement-detail/AnnouncementRepliesRepository'
import {messageParent} from '#/features/announcement-detail/messageParent'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {isOwnAnnouncement, mayModerate} from '#/features/announcements/postRights'
import {openContentReportSheet} from '#/features/safety/openContentReportSheet'
import {chatTextIcon} from '#/icons/chatTextIcon'
import {checkIcon} from '#/icons/checkIcon'
import {eyeIcon} from '#/icons/eyeIcon'
import {eyeSlashIcon} from '#/icons/eyeSlashIcon'
import {flagIcon} from '#/icons/flagIcon'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {sealCheckIcon} from '#/icons/sealCheckIcon'
import {hasOwnerAccess, permissionAllowed} from '#/session/permissions'
import {isCurrentUserTeacher, isGeneralSupervisorSession, isSupervisorInContext} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, usePage} from '#/state/useHolder'

interface CommentMenuProps {
  post: AnnouncementDetails
  comment: AnnouncementReply
}

/** The menu of a comment, for the announcement's writer, for supervisors, and for readers. */
export function CommentMenu({post, comment}: CommentMenuProps) {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const detail = useHolder(NotificationDetailBloc)
  const {
    id,
    status,
    sender,
    is_own: isOwn,
    sender_is_staff: isStaff,
    author_comment_blocked: isBlocked,
  } = comment
  const decides = mayModerate(post, session)
  const isHead = isGeneralSupervisorSession(session)
  const isResponsible = isOwnAnnouncement(post, session) || isHead
  const onlyReads = isCurrentUserTeacher(session) && !isOwnAnnouncement(post, session)
  const isHidden = status === 'HIDDEN'

  const afterAsking = (question: Question, act: () => unknown) => async () => {
    if (await showConfirmDialog(page, question)) await act()
  }
  const setBlocked = (userId: string, block: boolean) => () =>
    saveOnce('comment-block', userId, async () => {
      await detail.setAuthorBlocked(userId, block)
      showAppSnackbar(t(block ? 'safety.blockedSnack' : 'safety.unblockedSnack'), 'success')
    })
  const report = () =>
    openContentReportSheet(page, id, async choice => {
      await detail.reportReply(id, choice)
      showAppSnackbar(t('safety.report.thanks'), 'success')
    })
  return (
    <MoreOptionsButton
      items={[
        decides &&
          status === 'PENDING' && {
            icon: checkIcon,
            label: t('Approve'),
            onPress: () => void detail.approveReply(id),
          },
        decides &&
          !isHidden && {
            icon: eyeSlashIcon,
            label: t('ann.comments.hide'),
            onPress: afterAsking(
              {title: t('ann.comments.hide'), message: t('ann.comments.hideConfirm')},
              () => detail.hideReply(id),
            ),
          },
        decides &&
          isHidden && {
            icon: eyeIcon,
            label: t('ann.comments.unhide'),
            onPress: afterAsking(
              {title: t('ann.comments.unhide'), message: t('ann.comments.unhideConfirm')},
              () => detail.unhideReply(id),
            ),
          },
        decides &&
          comment.report_count > 0 &&
          (!isOwn || hasOwnerAccess(session)) && {
            icon: sealCheckIcon,
            label: t('safety.dismissReports'),
            onPress: () => void detail.dismissReports(id),
          },
        sender &&
          isHead &&
          !isStaff &&
          !isBlocked && {
            icon: prohibitIcon,
            label: t('safety.blockParent'),
            isDestructive: true,
            onPress: afterAsking(
              {title: t('safety.blockParent'), message: t('safety.blockConfirm'), isDestructive: true},
              setBlocked(sender.id, true),
            ),
          },
        sender &&
          isHead &&
          isBlocked && {
            icon: checkIcon,
            label: t('safety.unblockParent'),
            onPress: afterAsking({title: t('safety.unblockConfirmTitle')}, setBlocked(sender.id, false)),
          },
        !isResponsible &&
          !onlyReads &&
          !isOwn &&
          !isHidden && {icon: flagIcon, label: t('safety.report.action'), onPress: () => void report()},
        sender &&
          isSupervisorInContext(session) &&
          permissionAllowed(session, 'STUDENT_VIEW') &&
          !isStaff && {
            icon: chatTextIcon,
            label: t('ann.comments.messageParent'),
            onPress: () => void messageParent(page, sender.id, session),
          },
      ].map(item => item || undefined)}
    />
  )
}
