import type {ReactNode} from 'react'
import {View} from 'react-native'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {formatDateMedium} from '#/components/format/dates'
import {Icon} from '#/components/Icon'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {KeyboardRoom} from '#/components/KeyboardRoom'
import {PageScroll} from '#/components/PageScroll'
import {RejectApproveButtons} from '#/components/RejectApproveButtons'
import {RowText} from '#/components/RowText'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {useForm} from '#/components/useForm'
import {WrittenText} from '#/components/WrittenText'
import {AbsenceExcusesBloc} from '#/features/excuses/AbsenceExcusesBloc'
import {excuseStatusLook} from '#/features/excuses/excuseStatusLook'
import {
  type AbsenceExcuse,
  dateRangeText,
  excuseClassName,
  excuseDisplayName,
} from '#/features/excuses/records'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {infoIcon} from '#/icons/infoIcon'
import {statusLook} from '#/school/attendance/statusLooks'
import {AttachmentsSection} from '#/school/files/AttachmentsSection'
import {attachmentItem} from '#/school/files/attachmentItem'
import {hasPermission} from '#/session/permissions'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** One excuse with its attachments; it is approved or rejected here, once. */
export function ExcuseReviewScreen({extra: opened}: ScreenProps<AbsenceExcuse>) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const bloc = useHolder(AbsenceExcusesBloc)
  const {excuses, saving} = useHolderState(bloc)
  useLoadingOverlay(saving)
  // Somebody else may have decided since the list was loaded.
  useLoad(() => bloc.loadAbsenceExcuses(opened.student_user_id))
  const excuse = excuses.items.find(({id}) => id === opened.id) ?? opened
  const name = excuseDisplayName(excuse)
  const className = excuseClassName(excuse)
  const days = dateRangeText(excuse, texts)
  const recorded = statusLook(excuse.attendance?.status)
  const mayReview = hasPermission(useSession(), 'ATTENDANCE_UPDATE')
  return (
    <Screen title={t('Excuse Review')}>
      <PageScroll style={stacked.medium}>
        <SurfaceCard>
          <View style={beside.medium}>
            <InitialsAvatar name={name} radius={26} />
            <RowText gap={space.tiny} end={<Decision status={excuse.status} />}>
              <Text weight="bold" numberOfLines={2}>
                {name}
              </Text>
              {className ? (
                <Text variant="label" tone="muted">
                  {className}
                </Text>
              ) : null}
              {recorded ? (
                <Text variant="label" tone="muted">
                  {t(recorded.label)}
                </Text>
              ) : null}
            </RowText>
          </View>
        </SurfaceCard>
        {days ? (
          <SurfaceCard>
            <View style={beside.medium}>
              <Icon icon={calendarBlankIcon} color={colors.asText(colors.brand)} />
              <Text tone="muted" grow>
                {t('Date')}
              </Text>
              <Text weight="medium" tone="accent">
                {days}
              </Text>
            </View>
          </SurfaceCard>
        ) : null}
        <SurfaceCard style={stacked.medium}>
          <Part title={t('Reason')}>
            <WrittenText text={excuse.reason || '-'} />
          </Part>
          {excuse.notes ? (
            <Part title={t('Notes')}>
              <WrittenText text={excuse.notes} />
            </Part>
          ) : null}
          {excuse.attachments.length > 0 ? (
            <Part title={t('excuse.attachments')}>
              <AttachmentsSection isCompact attachments={excuse.attachments.map(attachmentItem)} />
            </Part>
          ) : null}
        </SurfaceCard>
        {excuse.status === 'PENDING' ? null : <Review excuse={excuse} />}
        {mayReview ? <ReviewForm excuse={excuse} /> : null}
      </PageScroll>
      <KeyboardRoom />
    </Screen>
  )
}

function Decision({status}: {status: string}) {
  const {t} = useTexts()
  const {label, color, icon} = excuseStatusLook(status)
  return <StatusChip label={t(label)} color={color} icon={icon} />
}

const Part = ({title, children}: {title: string; children: ReactNode}) => (
  <View style={stacked.tiny}>
    <Text variant="label" tone="muted">
      {title}
    </Text>
    {children}
  </View>
)

/** Once a colleague has decided the form goes, but a user who was writing keeps their words. */
function ReviewForm({excuse}: {excuse: AbsenceExcuse}) {
  const {t} = useTexts()
  const colors = useColors()
  const bloc = useHolder(AbsenceExcusesBloc)
  const leave = useLeavePage()
  const form = useForm(['excuse-review', excuse.id], {notes: ''})
  const isOpen = excuse.status === 'PENDING'
  const words = form.fields.notes.trim()
  const isUnsaid = words !== '' && words !== excuse.review_notes
  useAskBeforeLeaving(isOpen && isUnsaid, form)
  const review = (status: 'APPROVED' | 'REJECTED') => () =>
    void form.save(async () => {
      await bloc.reviewAbsenceExcuse(excuse.id, status, words)
      showAppSnackbar(t(status === 'APPROVED' ? 'excuse.approved' : 'excuse.rejected'), 'success')
      form.settle()
      leave()
    })
  if (!isOpen && !isUnsaid) return null
  return (
    <>
      {isOpen ? null : (
        <TintedNoticeRow icon={infoIcon} color={colors.amber} text={t('excuse.alreadyReviewed')} />
      )}
      <TextField
        label={t('Review Notes')}
        hint={t('Review notes (optional)')}
        lines={3}
        value={form.fields.notes}
        onChange={notes => form.change({notes})}
      />
      {isOpen ? <RejectApproveButtons onReject={review('REJECTED')} onApprove={review('APPROVED')} /> : null}
    </>
  )
}

/** The decision with its time and reason. */
function Review({excuse}: {excuse: AbsenceExcuse}) {
  const {t, language} = useTexts()
  return (
    <SurfaceCard style={stacked.small}>
      <View style={beside.medium}>
        <Text tone="muted" grow>
          {t('Excuse Review')}
        </Text>
        <Decision status={excuse.status} />
      </View>
      {excuse.review_notes ? <WrittenText text={excuse.review_notes} /> : null}
      {excuse.reviewed_at ? (
        <Text variant="caption" tone="muted">
          {formatDateMedium(excuse.reviewed_at, language)}
        </Text>
      ) : null}
    </SurfaceCard>
  )
}
