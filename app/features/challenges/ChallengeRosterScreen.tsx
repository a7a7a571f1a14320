import {useState} from 'react'
import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SearchField} from '#/components/SearchField'
import {SkeletonList} from '#/components/SkeletonList'
import {usePagePadding} from '#/components/screenSize'
import {AnnouncementActionsMenu} from '#/features/announcement-detail/AnnouncementActionsMenu'
import {AnnouncementCommentComposer} from '#/features/announcement-detail/AnnouncementCommentComposer'
import {AnnouncementCommentsSection} from '#/features/announcement-detail/AnnouncementCommentsSection'
import {CommentsOffNotice} from '#/features/announcement-detail/CommentsOffNotice'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import {PostContent} from '#/features/announcement-detail/PostContent'
import {canCommentOnAnnouncement, commentsSectionShown} from '#/features/announcements/postRights'
import {AnnouncementActionsCubit} from '#/features/challenges/AnnouncementActionsCubit'
import {ChallengeHeader} from '#/features/challenges/ChallengeHeader'
import {ChallengeRow} from '#/features/challenges/ChallengeRow'
import {trophyIcon} from '#/icons/trophyIcon'
import {userIcon} from '#/icons/userIcon'
import {studentNameOf} from '#/session/studentNameOf'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** A challenge with its announcement, and the points of every student. */
export function ChallengeRosterScreen({extra: {announcementId}}: ScreenProps<{announcementId: string}>) {
  const {t} = useTexts()
  const session = useSession()
  const roster = useHolder(AnnouncementActionsCubit)
  const detail = useHolder(NotificationDetailBloc)
  const {post, loads} = useHolderState(detail)
  useLoad(() => roster.loadRoster(announcementId), [announcementId])
  useLoad(() => detail.loadNotificationDetail(announcementId), [announcementId])
  useReturn(() => {
    void roster.reload('roster')
    void detail.refresh()
  })
  return (
    <Screen
      title={t('challenge.roster.title')}
      actions={post ? <AnnouncementActionsMenu isRoster post={post} /> : null}
    >
      {/* If the announcement came later, it would push the students from under the finger. */}
      {post || loads.post?.status === 'failure' ? <Roster /> : <Waiting />}
      {post && canCommentOnAnnouncement(post, session) ? (
        <AnnouncementCommentComposer postId={post.id} />
      ) : null}
    </Screen>
  )
}

const Waiting = () => (
  <View style={usePagePadding()}>
    <SkeletonList itemHeight={76} />
  </View>
)

function Roster() {
  const {t} = useTexts()
  const [searched, setSearched] = useState('')
  const roster = useHolder(AnnouncementActionsCubit)
  const detail = useHolder(NotificationDetailBloc)
  const {post} = useHolderState(detail)
  const {items, total} = useHolderState(roster, state => state.roster)
  // Normalized once, not for every letter: a whole school may take part.
  const names = new Map(items.map(row => [row, normalizeArabicSearchText(studentNameOf(row))]))
  const isThere = useHolderState(roster, () => roster.has('roster'))
  const wanted = normalizeArabicSearchText(searched)
  return (
    <HolderList
      holder={roster}
      part="roster"
      rowHeight={76}
      keyOf={row => row.student_user_id}
      nameOf={studentNameOf}
      select={rows => rows.filter(row => names.get(row)?.includes(wanted))}
      onRefresh={() => detail.refresh()}
      intro={
        <View style={{gap: space.large, marginBottom: space.medium}}>
          {post || isThere ? <Announcement /> : null}
          {isThere ? <ChallengeHeader /> : null}
          {total > 0 ? <SearchField hint={t('Search students...')} onChange={setSearched} /> : null}
        </View>
      }
      empty={
        total > 0
          ? {icon: userIcon, message: t('No results')}
          : {icon: trophyIcon, message: t('challenge.roster.empty')}
      }
      row={row => <ChallengeRow row={row} />}
    />
  )
}

function Announcement() {
  const session = useSession()
  const detail = useHolder(NotificationDetailBloc)
  const {post, loads} = useHolderState(detail)
  if (!post) return <ErrorNotice error={loads.post?.error} onRetry={() => detail.reload('post')} />
  return (
    <>
      <PostContent post={post} hasTerms={false} />
      {commentsSectionShown(post.type, session) ? (
        <AnnouncementCommentsSection post={post} />
      ) : (
        <CommentsOffNotice post={post} />
      )}
    </>
  )
}
