import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {KeyboardRoom} from '#/components/KeyboardRoom'
import {PageScroll} from '#/components/PageScroll'
import {RejectApproveButtons} from '#/components/RejectApproveButtons'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {type Form, useForm} from '#/components/useForm'
import {WrittenText} from '#/components/WrittenText'
import {EditRequestChangeRow} from '#/features/edit-requests/EditRequestChangeRow'
import {EditRequestStatusChip} from '#/features/edit-requests/EditRequestStatusChip'
import {
  amendmentsOf,
  type Corrections,
  changeKey,
  editRequestName,
  editRequestPlace,
  presentValue,
  proposedValue,
  type StudentEditRequest,
  stillMeant,
} from '#/features/edit-requests/records'
import {StudentEditRequestsCubit} from '#/features/edit-requests/StudentEditRequestsCubit'
import {warningIcon} from '#/icons/warningIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {useLeavePage} from '#/session/useLeavePage'
import type {ScreenProps} from '#/shell/router/Route'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

const nothingEntered = {notes: '', corrections: {} as Corrections}

/** One request, old beside new. The office corrects it where needed, and approves or rejects it, once. */
export function StudentEditRequestDetailScreen({extra: opened}: ScreenProps<StudentEditRequest>) {
  const {t} = useTexts()
  const requests = useHolder(StudentEditRequestsCubit)
  const {items} = useHolderState(requests, state => state.requests)
  const [shownId, setShownId] = useState(opened.id)
  const form = useForm(['edit-request-review', opened.id], nothingEntered)
  const {notes, corrections} = form.fields
  useLoadingOverlay(useHolderState(requests, state => state.saving))
  // Somebody else may have decided since the list was loaded.
  useLoad(() => requests.loadRequests({student_user_id: opened.student_user_id}))
  useReturn(() => void requests.reload('requests'))
  const request = items.find(({id}) => id === shownId) ?? opened
  const isOpen = request.status === 'PENDING'
  const isNewer = ({status, submitted_by}: StudentEditRequest) =>
    status === 'PENDING' && submitted_by?.id === request.submitted_by?.id
  const newer = request.status === 'SUPERSEDED' ? items.find(isNewer) : undefined
  const isCorrected = amendmentsOf(request.changes, corrections).length > 0
  useAskBeforeLeaving((isOpen || !!newer) && (notes.trim() !== '' || isCorrected), form)
  const goOnWith = ({id, changes}: StudentEditRequest) => {
    form.change({corrections: stillMeant(corrections, request.changes, changes)})
    setShownId(id)
  }
  return (
    <Screen title={t('studentEditReq.detailTitle')}>
      <PageScroll style={stacked.medium}>
        <Head request={request} />
        {newer ? <NewerRequest onShow={() => goOnWith(newer)} /> : null}
        <Text role="heading" variant="subtitle" weight="bold">
          {t('studentEditReq.changes')}
        </Text>
        <Changes
          request={request}
          corrections={isOpen ? corrections : {}}
          onCorrect={isOpen ? corrections => form.change({corrections}) : undefined}
        />
        {isOpen ? <ReviewForm request={request} form={form} /> : <Review request={request} />}
      </PageScroll>
      <KeyboardRoom />
    </Screen>
  )
}

/** The parent has sent a newer request while the office was at work on this one. */
function NewerRequest({onShow}: {onShow: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View style={stacked.small}>
      <TintedNoticeRow icon={warningIcon} text={t('studentEditReq.newerCame')} color={colors.warning} />
      <Button isWide label={t('studentEditReq.showNewer')} onPress={onShow} />
    </View>
  )
}

/** The parent, the student, and the reason. */
function Head({request}: {request: StudentEditRequest}) {
  const {t} = useTexts()
  const colors = useColors()
  const place = editRequestPlace(request)
  const sender = request.submitted_by && fullNameOf(request.submitted_by)
  const note = request.note?.trim()
  return (
    <SurfaceCard style={stacked.small}>
      <View style={wrapped.medium}>
        <Text weight="bold" grow="wrapping">
          {editRequestName(request)}
        </Text>
        <EditRequestStatusChip status={request.status} />
      </View>
      {place ? <Text tone="muted">{place}</Text> : null}
      {sender ? (
        <Text variant="label" weight="regular" tone="muted">
          {t('studentEditReq.submittedBy', {name: sender})}
        </Text>
      ) : null}
      {note ? (
        <View style={{padding: space.medium, borderRadius: corners.medium, backgroundColor: colors.tint}}>
          <WrittenText selectable text={note} />
        </View>
      ) : null}
    </SurfaceCard>
  )
}

interface ChangesProps {
  request: StudentEditRequest
  corrections: Corrections
  /** Left out once the office has decided. */
  onCorrect: ((corrections: Corrections) => void) | undefined
}

function Changes({request, corrections, onCorrect}: ChangesProps) {
  const {changes} = request
  const requests = useHolder(StudentEditRequestsCubit)
  const {customFields} = useHolderState(requests)
  const isAboutOwnFields = changes.some(change => change.custom_field_id)
  useLoad(() => isAboutOwnFields && requests.loadCustomFields(), [isAboutOwnFields])
  return changes.map(change => {
    const key = changeKey(change)
    return (
      <EditRequestChangeRow
        key={key}
        change={onCorrect ? {...change, old_value: presentValue(request, change)} : change}
        customField={customFields.find(({id}) => id === change.custom_field_id)}
        value={proposedValue(change, corrections)}
        onChange={onCorrect && (value => onCorrect({...corrections, [key]: value}))}
      />
    )
  })
}

interface ReviewFormProps {
  request: StudentEditRequest
  form: Form<typeof nothingEntered>
}

function ReviewForm({request, form}: ReviewFormProps) {
  const {t} = useTexts()
  const requests = useHolder(StudentEditRequestsCubit)
  const leave = useLeavePage()
  const {notes, corrections} = form.fields
  const review = (status: 'APPROVED' | 'REJECTED') => () => void form.save(() => save(status))
  const save = async (status: 'APPROVED' | 'REJECTED') => {
    const review_notes = notes.trim()
    await requests.reviewRequest(request, {
      status,
      ...(review_notes && {review_notes}),
      ...(status === 'APPROVED' && {amendments: amendmentsOf(request.changes, corrections)}),
    })
    showAppSnackbar(
      t(status === 'APPROVED' ? 'studentEditReq.approvedMsg' : 'studentEditReq.rejectedMsg'),
      'success',
    )
    leave()
  }
  return (
    <>
      <TextField
        label={t('studentEditReq.notes')}
        lines={3}
        value={notes}
        onChange={notes => form.change({notes})}
      />
      <RejectApproveButtons onReject={review('REJECTED')} onApprove={review('APPROVED')} />
    </>
  )
}

/** The office's decision with its name and note. */
function Review({request}: {request: StudentEditRequest}) {
  const {t} = useTexts()
  const notes = request.review_notes?.trim()
  const name = request.reviewed_by && fullNameOf(request.reviewed_by)
  if (!notes && !name) return null
  return (
    <SurfaceCard style={stacked.tiny}>
      {name ? (
        <Text variant="label" weight="regular" tone="muted">
          {t('studentEditReq.reviewedBy', {name})}
        </Text>
      ) : null}
      {notes ? <WrittenText selectable text={notes} /> : null}
    </SurfaceCard>
  )
}
