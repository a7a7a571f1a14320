import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {HolderView} from '#/components/HolderView'
import {IconButton} from '#/components/IconButton'
import {PageFoot} from '#/components/PageFoot'
import {RejectApproveButtons} from '#/components/RejectApproveButtons'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {ApprovalReviewCubit} from '#/features/announcement-approvals/ApprovalReviewCubit'
import {openRejectForm} from '#/features/announcement-approvals/openRejectForm'
import {showRevisionsSheet} from '#/features/announcement-approvals/showRevisionsSheet'
import {targetNames} from '#/features/announcement-approvals/targetNames'
import {PostContent} from '#/features/announcement-detail/PostContent'
import {type AnnouncementDetails, isDue} from '#/features/announcements/AnnouncementDetails'
import {editPost} from '#/features/announcements/openPost'
import {reachedStudents} from '#/features/announcements/reachedStudents'
import {targetSummaryLabel} from '#/features/announcements/targetSummaryLabel'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {infoIcon} from '#/icons/infoIcon'
import {lockSimpleIcon} from '#/icons/lockSimpleIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {ApiException} from '#/session/AppException'
import {schoolNow} from '#/session/schoolNow'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The announcement to decide on: its id, or the record that the list already has. */
export interface ApprovalReviewArguments {
  readonly notification?: AnnouncementDetails
  readonly notificationId?: string
  /** True unless told otherwise. */
  readonly viewerCanApprove?: boolean
}

/** A waiting announcement; a supervisor changes, approves or rejects it here. */
export function ApprovalReviewScreen({extra}: ScreenProps<ApprovalReviewArguments>) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const review = useHolder(ApprovalReviewCubit)
  const {post, saving, loads} = useHolderState(review)
  const {error} = loads.post ?? {}
  const isDeleted = error instanceof ApiException && error.isNotFound
  const {notification, viewerCanApprove = true} = extra
  const id = notification?.id ?? extra.notificationId ?? ''
  useLoadingOverlay(saving)
  useLoad(() => review.loadPost(id, notification), [id, notification])
  return (
    <Screen
      title={t('notif.approval.review')}
      actions={
        <IconButton
          icon={clockCounterClockwiseIcon}
          label={t('notif.revisions.title')}
          onPress={() => void showRevisionsSheet(page, id)}
        />
      }
    >
      <HolderView holder={review} parts={['post']} rowHeight={140}>
        {() =>
          post ? (
            <PostContent post={post}>
              <TargetCard post={post} />
            </PostContent>
          ) : null
        }
      </HolderView>
      {isDeleted ? null : post?.approval_status === 'PENDING' ? (
        <DecisionBar post={post} mayDecide={viewerCanApprove} />
      ) : post ? (
        <PageFoot>
          <TintedNoticeRow icon={infoIcon} text={t('notif.approval.settled')} color={colors.mutedText} />
        </PageFoot>
      ) : null}
    </Screen>
  )
}

/** The announcement's whole audience, which the supervisor has to judge. */
function TargetCard({post}: {post: AnnouncementDetails}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const review = useHolder(ApprovalReviewCubit)
  const {audience} = useHolderState(review)
  useLoad(() => review.loadAudience(post), [review, post])
  const summary = targetSummaryLabel(post, texts)
  const names = targetNames(post)
  const areNamesNews = names.length > 1 || (names.length === 1 && names[0] !== summary)
  return (
    <SurfaceCard padding={space.medium}>
      <View style={stacked.small}>
        <Text role="heading" variant="label" tone="muted">
          {t('Target Scope')}
        </Text>
        <Text weight="medium">{summary}</Text>
        {areNamesNews ? (
          <View style={wrapped.tight}>
            {names.map(name => (
              <StatusChip key={name} isDense label={name} color={colors.mutedText} />
            ))}
          </View>
        ) : null}
        {audience ? (
          <Text variant="label" tone="muted">
            {t('ann.audiencePreview', {count: reachedStudents(audience)})}
          </Text>
        ) : null}
      </View>
    </SurfaceCard>
  )
}

function DecisionBar({post, mayDecide}: {post: AnnouncementDetails; mayDecide: boolean}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const session = useSession()
  const review = useHolder(ApprovalReviewCubit)
  const leave = useLeavePage()
  const finish = () => {
    showAppSnackbar(t('notif.approval.decided'), 'success')
    leave()
  }
  const approve = () =>
    saveOnce('approval', post.id, async () => {
      const goesNow = !post.is_hidden && isDue({...post, approval_status: 'APPROVED'}, schoolNow())
      const question = {title: t('Approve'), message: t('ann.goesNow'), confirmLabel: t('Approve')}
      if (goesNow && !(await showConfirmDialog(page, question))) return
      await review.approve()
      finish()
    })
  const reject = async () => {
    if (await openRejectForm(page, post.id, reason => review.reject(reason))) finish()
  }
  return (
    <PageFoot>
      {(post.target_student_user_ids?.length ?? 0) > 1 ? (
        <Text variant="caption" tone="muted">
          {t('ann.fanOutNote')}
        </Text>
      ) : null}
      {mayDecide ? (
        <Button
          isWide
          look="plain"
          icon={pencilSimpleIcon}
          label={t('ann.menu.edit')}
          onPress={() => void editPost(post, session)}
        />
      ) : (
        <TintedNoticeRow
          icon={lockSimpleIcon}
          text={t('notif.approval.outOfScope')}
          color={colors.mutedText}
        />
      )}
      <RejectApproveButtons
        isDisabled={!mayDecide}
        onReject={() => void reject()}
        onApprove={() => void approve()}
      />
    </PageFoot>
  )
}
