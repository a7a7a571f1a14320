/*
 * Draws one announcement as a card in a list, together with the actions its reader may take. A
 * press on the card opens the post; the menu at its end edits, hides, unhides or deletes it.
 * Hiding and deleting ask first and then go through the AnnouncementsBloc found in the page's
 * surroundings, not through callbacks. The isMine flag runs through the parts: it replaces the
 * sender's name by a possible refusal, allows the mark for new comments and opens more of the
 * menu.
 */
import {View} from 'react-native'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {isolatedText} from '#/components/format/isolatedText'
import {IconTile} from '#/components/IconTile'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {SurfaceCard} from '#/components/SurfaceCard'
import {type AnnouncementDetails, isDue, timeOf, titleFor} from '#/features/announcements/AnnouncementDetails'
import {AnnouncementsBloc} from '#/features/announcements/AnnouncementsBloc'
import {CardMetaItem, CardMetaItems} from '#/features/announcements/CardMetaItem'
import {DueDateItem} from '#/features/announcements/DueDateItem'
import {editPost, openPost} from '#/features/announcements/openPost'
import {PostPills} from '#/features/announcements/PostPills'
import {postColor, postTypeIconFor} from '#/features/announcements/postLook'
import {mayEditPost, showsSeenSummary} from '#/features/announcements/postRights'
import {Refusal} from '#/features/announcements/Refusal'
import {TitleRow} from '#/features/announcements/TitleRow'
import {targetSummaryLabel} from '#/features/announcements/targetSummaryLabel'
import {chartBarHorizontalIcon} from '#/icons/chartBarHorizontalIcon'
import {chatCircleDotsIcon} from '#/icons/chatCircleDotsIcon'
import {chatCircleIcon} from '#/icons/chatCircleIcon'
import {eyeIcon} from '#/icons/eyeIcon'
import {eyeSlashIcon} from '#/icons/eyeSlashIcon'
import {hourglassMediumIcon} from '#/icons/hourglassMediumIcon'
import {lockSimpleIcon} from '#/icons/lockSimpleIcon'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {starIcon} from '#/icons/starIcon'
import {trashIcon} from '#/icons/trashIcon'
import {userIcon} from '#/icons/userIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {schoolNow} from '#/session/schoolNow'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

interface AnnouncementCardProps {
  post: AnnouncementDetails
  /** The card stands in the list of the user's own. */
  isMine: boolean
}

/** An announcement in a list: its title, its audience, and what has become of it. */
export function AnnouncementCard({post, isMine}: AnnouncementCardProps) {
  const texts = useTexts()
  const {t, language} = texts
  const colors = useColors()
  const session = useSession()
  // The padlock marks a post for a single student, and every other scope gets the group icon.
  // Where the visible text is only figures, such as 12/30 for posts seen, a spoken text says what
  // they count.
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={() => openPost(post, session)}
      trailing={<CardMenu post={post} isMine={isMine} />}
    >
      <View style={columns.medium}>
        <IconTile icon={postTypeIconFor(post)} color={postColor(post, colors)} size={40} />
        <View style={{flex: 1, gap: space.tight}}>
          <TitleRow title={titleFor(post, language)} time={timeOf(post)} />
          <PostPills post={post} />
          <DueDateItem post={post} />
          <CardMetaItems>
            <CardMetaItem
              icon={post.target_scope === 'STUDENT' ? lockSimpleIcon : usersThreeIcon}
              text={targetSummaryLabel(post, texts)}
            />
            {isMine || !post.sender ? null : (
              <CardMetaItem icon={userIcon} text={t('ann.senderBy', {name: fullNameOf(post.sender)})} />
            )}
            {showsSeenSummary(post) ? (
              <CardMetaItem
                icon={eyeIcon}
                spoken={t('ann.seen.header', {
                  seen: post.seen_students_count,
                  total: post.audience_students_count,
                })}
                text={isolatedText(`${post.seen_students_count}/${post.audience_students_count}`)}
              />
            ) : null}
            <Answers post={post} />
            <Activity post={post} isMine={isMine} />
          </CardMetaItems>
          {isMine ? <Refusal post={post} /> : null}
        </View>
      </View>
    </SurfaceCard>
  )
}

function Answers({post: {type, is_sent, response_summary: answers}}: {post: AnnouncementDetails}) {
  const {t} = useTexts()
  const colors = useColors()
  // Covers a post not yet sent, a missing summary and a count of zero, so everything below can
  // rely on at least one answer.
  if (!is_sent || !answers?.response_count) return null
  const {response_count: count, average_rating: average} = answers
  if (type === 'POLL')
    return <CardMetaItem icon={chartBarHorizontalIcon} text={t('poll.voted.chip', {count})} />
  // An average of 4.26 from 8 answers reads "4.3 (8)", and an average of 4 reads "4.0". Without an
  // average a dash takes its place and the count stays.
  const text = isolatedText(`${average?.toFixed(1) ?? '—'} (${count})`)
  return (
    <CardMetaItem
      icon={starIcon}
      spoken={`${t('post.type.rating')}: ${text}`}
      text={text}
      color={colors.amber}
    />
  )
}

/** The numbers of its comments and attachments. */
function Activity({post, isMine}: AnnouncementCardProps) {
  const {t} = useTexts()
  const colors = useColors()
  const {pending_reply_count: waiting, reply_count: count, attachments} = post
  // The times are compared as text, which gives their order only as long as both come in the same
  // format. A post without replies has '' on the left, which is never greater, so it has nothing
  // new; one whose comments were never looked at has '' on the right, so its first reply already
  // counts as new.
  const hasNew = isMine && (post.last_reply_at ?? '') > (post.sender_comments_seen_at ?? '')
  // The parts do not exclude each other: a post can show new comments, comments awaiting approval
  // and the total side by side. A count of zero leaves its part out.
  return (
    <>
      {hasNew ? (
        <CardMetaItem isBold icon={chatCircleDotsIcon} text={t('ann.newComments')} color={colors.error} />
      ) : null}
      {waiting > 0 ? (
        <CardMetaItem
          isBold
          icon={hourglassMediumIcon}
          text={t('ann.commentsAwaiting', {count: waiting})}
          color={colors.warning}
        />
      ) : null}
      {count > 0 ? <CardMetaItem icon={chatCircleIcon} text={t('ann.commentsCount', {count})} /> : null}
      {attachments.length > 0 ? (
        <CardMetaItem
          icon={paperclipIcon}
          spoken={`${t('ATTACHMENTS')}: ${attachments.length}`}
          text={isolatedText(String(attachments.length))}
        />
      ) : null}
    </>
  )
}

function CardMenu({post, isMine}: AnnouncementCardProps) {
  const {t, language} = useTexts()
  const page = usePage()
  const session = useSession()
  const announcements = useHolder(AnnouncementsBloc)
  const {id, is_hidden: isHidden, approval_status: status} = post
  // Opens editing and hiding to the list of the user's own and to general supervisors. Deleting
  // does not use it, as that asks for isMine itself.
  const mayChange = isMine || isGeneralSupervisorSession(session)
  // Unhiding has two questions. A hidden post that is approved and scheduled for 8:00 gets
  // 'ann.goesNow' when this runs at 9:00, because it is due and goes out once shown; at 7:00 it
  // gets 'ann.unhide.confirm'. The time is read when the item is pressed, not when the card is
  // drawn.
  const confirmAnnouncementHideToggle = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t(isHidden ? 'ann.menu.unhide' : 'ann.menu.hide'),
      message: t(
        !isHidden ? 'ann.hide.confirm' : isDue(post, schoolNow()) ? 'ann.goesNow' : 'ann.unhide.confirm',
      ),
    })
    // Passes the state that is wanted, not the present one: a hidden post sends false.
    if (isSure) void announcements.setHidden(id, !isHidden)
  }
  // A points challenge adds a second line to the question, since deleting it touches points as
  // well.
  const confirmAnnouncementDelete = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('Delete'),
      message: [
        t('Are you sure you want to delete', {name: titleFor(post, language)}),
        ...(post.type === 'POINTS_CHALLENGE' ? [t('ann.deletesPoints')] : []),
      ].join('\n'),
      confirmLabel: t('Delete'),
      isDestructive: true,
    })
    // Hands over the whole post and not just its id, because the bloc compares the post's is_sent
    // with what the server answers.
    if (isSure) void announcements.deleteAnnouncement(post)
  }
  // A condition that fails leaves false in the array in place of an item. Editing needs
  // mayEditPost on top of mayChange. Deleting is offered in the user's own list while the post has
  // no approval status or is still pending, so an approved or rejected one lacks the item.
  return (
    <MoreOptionsButton
      items={[
        mayChange &&
          mayEditPost(post, session) && {
            icon: pencilSimpleIcon,
            label: t('ann.menu.edit'),
            onPress: () => void editPost(post, session),
          },
        mayChange && {
          icon: isHidden ? eyeIcon : eyeSlashIcon,
          label: t(isHidden ? 'ann.menu.unhide' : 'ann.menu.hide'),
          onPress: confirmAnnouncementHideToggle,
        },
        isMine &&
          (status === null || status === 'PENDING') && {
            icon: trashIcon,
            label: t('Delete'),
            isDestructive: true,
            onPress: confirmAnnouncementDelete,
          },
      ]}
    />
  )
}
