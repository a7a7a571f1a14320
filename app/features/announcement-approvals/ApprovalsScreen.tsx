import {View} from 'react-native'
import {HolderList} from '#/components/HolderList'
import {MarkupTextView} from '#/components/rich-text/MarkupTextView'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {ApprovalsBloc, type PendingApproval} from '#/features/announcement-approvals/ApprovalsBloc'
import {bodyFor, titleFor} from '#/features/announcements/AnnouncementDetails'
import {CardMetaItem, CardMetaItems} from '#/features/announcements/CardMetaItem'
import {DueDateItem} from '#/features/announcements/DueDateItem'
import {PostPills} from '#/features/announcements/PostPills'
import {SubjectItems} from '#/features/announcements/SubjectItems'
import {TitleRow} from '#/features/announcements/TitleRow'
import {targetSummaryLabel} from '#/features/announcements/targetSummaryLabel'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {lockSimpleIcon} from '#/icons/lockSimpleIcon'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {userIcon} from '#/icons/userIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useLoad} from '#/state/useHolder'

/** Announcements of teachers and others that wait for a supervisor's approval. */
export function ApprovalsScreen() {
  const {t, language} = useTexts()
  const approvals = useHolder(ApprovalsBloc)
  useLoad(() => approvals.loadPending())
  return (
    <Screen title={t('notif.approvals.title')}>
      <HolderList
        holder={approvals}
        part="pending"
        rowHeight={170}
        nameOf={({announcement}) => titleFor(announcement, language)}
        empty={{icon: listChecksIcon, message: t('notif.approvals.empty')}}
        row={item => <PendingCard item={item} />}
      />
    </Screen>
  )
}

function PendingCard({item}: {item: PendingApproval}) {
  const texts = useTexts()
  const {t, language} = texts
  const colors = useColors()
  const {announcement: post, viewer_can_approve: viewerCanApprove} = item
  const body = bodyFor(post, language)
  const open = () =>
    service(Router).push('/supervisor/notifications/approvals/review', {notification: post, viewerCanApprove})
  return (
    <SurfaceCard padding={space.medium} onPress={open}>
      <View style={{gap: space.small, opacity: viewerCanApprove ? 1 : 0.7}}>
        <TitleRow title={titleFor(post, language)} time={post.created_at} />
        <PostPills post={post} />
        {viewerCanApprove ? null : (
          <StatusChip
            isDense
            icon={lockSimpleIcon}
            label={t('notif.approval.outOfScope')}
            color={colors.mutedText}
          />
        )}
        <DueDateItem post={post} />
        {body ? (
          <MarkupTextView body={body} variant="label" weight="regular" numberOfLines={2} hasLinks={false} />
        ) : null}
        <CardMetaItems>
          {post.sender ? (
            <CardMetaItem
              icon={userIcon}
              text={t('notif.approval.requester', {name: fullNameOf(post.sender)})}
            />
          ) : null}
          <CardMetaItem icon={usersThreeIcon} text={targetSummaryLabel(post, texts)} />
          <SubjectItems post={post} />
          {post.attachments.length > 0 ? (
            <CardMetaItem icon={paperclipIcon} text={String(post.attachments.length)} />
          ) : null}
        </CardMetaItems>
      </View>
    </SurfaceCard>
  )
}
