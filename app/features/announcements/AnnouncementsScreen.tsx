import {useState} from 'react'
import {Button} from '#/components/Button'
import {CountButton} from '#/components/CountButton'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {formatDayAndTime} from '#/components/format/dates'
import {useAsOfNow} from '#/components/format/useNow'
import {HolderList} from '#/components/HolderList'
import {KeptView} from '#/components/KeptView'
import {PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {AnnouncementCard} from '#/features/announcements/AnnouncementCard'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {isDue, timeOf, titleFor} from '#/features/announcements/AnnouncementDetails'
import {AnnouncementFilters} from '#/features/announcements/AnnouncementFilters'
import {AnnouncementsBloc} from '#/features/announcements/AnnouncementsBloc'
import {type AnnouncementListFilter, sentFilterOf} from '#/features/announcements/announcementListFilter'
import {openAnnouncementComposer} from '#/features/announcements/openAnnouncementComposer'
import {PendingApprovalsCubit} from '#/features/announcements/PendingApprovalsCubit'
import {CustomPostTypesCubit} from '#/features/post-types/CustomPostTypesCubit'
import {chatCircleIcon} from '#/icons/chatCircleIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {plusIcon} from '#/icons/plusIcon'
import {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {useBadgeCount} from '#/school/notifications/useBadgeCount'
import {canCreateAnnouncement} from '#/session/permissions'
import {isCurrentUserTeacher, isSupervisorInContext} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

type Tab = 'mine' | 'school'

/** The page's argument. */
export interface AnnouncementListArguments {
  /** Begins with announcements whose comments want an answer. */
  readonly needsAttention?: boolean
}

/** The signed-in person's own announcements, and those of the school. */
export function AnnouncementsScreen({extra}: ScreenProps<AnnouncementListArguments | undefined>) {
  const {t} = useTexts()
  const session = useSession()
  const announcements = useHolder(AnnouncementsBloc)
  const customTypes = useHolder(CustomPostTypesCubit)
  const {types} = useHolderState(customTypes)
  const [tab, setTab] = useState<Tab>('mine')
  const [filter, setFilter] = useState<AnnouncementListFilter>({
    needsAttention: extra?.needsAttention === true,
  })
  const isSupervisor = isSupervisorInContext(session)
  const hasSchoolTab = isSupervisor || isCurrentUserTeacher(session)
  useLoadingOverlay(useHolderState(announcements, state => state.saving))
  useLoad(() => customTypes.loadTypes())
  return (
    <Screen
      title={t('ann.title')}
      actions={isSupervisor ? <ApprovalsButton /> : null}
      bottom={
        <PageHead style={{gap: space.small, paddingTop: 0, paddingBottom: space.small}}>
          {hasSchoolTab ? (
            <SegmentedChoice
              label={t('ann.title')}
              options={[
                {value: 'mine', label: t('ann.tab.mine')},
                {value: 'school', label: t('ann.tab.school')},
              ]}
              value={tab}
              onChange={setTab}
            />
          ) : null}
          <AnnouncementFilters
            filter={filter}
            onChange={setFilter}
            customTypes={types}
            isMine={tab === 'mine'}
          />
        </PageHead>
      }
      action={canCreateAnnouncement(session) ? <ComposeButton /> : null}
    >
      <KeptView isShown={tab === 'mine'}>
        <AnnouncementList isMine isShown={tab === 'mine'} filter={filter} />
      </KeptView>
      <KeptView isShown={tab === 'school'}>
        <AnnouncementList isMine={false} isShown={tab === 'school'} filter={filter} />
      </KeptView>
    </Screen>
  )
}

interface AnnouncementListProps {
  isMine: boolean
  isShown: boolean
  filter: AnnouncementListFilter
}

function AnnouncementList({isMine, isShown, filter}: AnnouncementListProps) {
  const {t, language} = useTexts()
  const announcements = useHolder(AnnouncementsBloc)
  const approvals = useHolder(PendingApprovalsCubit)
  const unread = useBadgeCount('announcements_unread')
  // Each comment, and each that is read, changes which announcements want attention.
  const wanting = isMine && filter.needsAttention ? unread : 0
  useLoad(() => {
    if (isShown) void (isMine ? announcements.loadSent(filter) : announcements.loadSchool(filter))
  }, [isMine, isShown, filter, wanting])
  const part = isMine ? 'sent' : 'school'
  const {sent, [part]: list} = useHolderState(announcements)
  const hasGoneOut = useAsOfNow(now => sent.items.some(post => !post.is_hidden && isDue(post, now - 15_000)))
  // The server tells parents when a scheduled announcement goes out, but not its writer.
  useLoad(() => hasGoneOut && announcements.reload('sent'), [hasGoneOut])
  const isFiltered = Object.keys(sentFilterOf({...filter, needsAttention: false})).length > 0
  const empty =
    isMine && filter.needsAttention
      ? {icon: chatCircleIcon, message: t('posts.needAttention.empty')}
      : {
          icon: megaphoneSimpleIcon,
          message: t(isFiltered ? 'ann.emptyFiltered' : isMine ? 'ann.emptyMine' : 'ann.empty'),
        }
  // A teacher may write "Homework" each day, so the class belongs to the name.
  const nameOf = (post: AnnouncementDetails) => {
    const title = titleFor(post, language)
    const isUnique = list.items.every(other => other.id === post.id || titleFor(other, language) !== title)
    return isUnique ? title : `${title}, ${formatDayAndTime(timeOf(post), language)}`
  }
  return (
    <HolderList
      holder={announcements}
      part={part}
      rowHeight={190}
      search={JSON.stringify(filter)}
      empty={empty}
      nameOf={nameOf}
      onRefresh={() => Promise.all([service(BadgeCountsCubit).refresh(), approvals.reload()])}
      row={post => <AnnouncementCard post={post} isMine={isMine} />}
    />
  )
}

/** The way to the announcements that wait for approval. */
function ApprovalsButton() {
  const {t} = useTexts()
  const approvals = useHolder(PendingApprovalsCubit)
  const count = useHolderState(approvals, state => state.value ?? 0)
  useLoad(() => approvals.reload())
  useReturn(() => approvals.reload())
  return (
    <CountButton
      icon={listChecksIcon}
      label={t('notif.approvals.title')}
      count={count}
      onPress={() => service(Router).push('/supervisor/notifications/approvals')}
    />
  )
}

function ComposeButton() {
  const {t} = useTexts()
  const page = usePage()
  const isTeacher = isCurrentUserTeacher(useSession())
  const path = isTeacher ? '/teacher/notifications/create' : '/supervisor/notifications/create'
  return (
    <Button
      icon={plusIcon}
      label={t('Create Notification')}
      onPress={() => void openAnnouncementComposer(page, path)}
    />
  )
}
