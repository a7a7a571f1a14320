import {useState} from 'react'
import {ScrollView, View} from 'react-native'
import type {FormEntries} from '#/components/FormEntries'
import {FormKept} from '#/components/FormSubmit'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {KeyboardRoom} from '#/components/KeyboardRoom'
import {RejectApproveButtons} from '#/components/RejectApproveButtons'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {usePagePadding} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {useFormEntries} from '#/components/useFormEntries'
import {WrittenText} from '#/components/WrittenText'
import {EditRequestChangeRow} from '#/features/edit-requests/EditRequestChangeRow'
import {EditRequestStatusChip} from '#/features/edit-requests/EditRequestStatusChip'
import {
  amendmentsOf,
  type Corrections,
  changeKey,
  editRequestName,
  editRequestPlace,
  proposedValue,
  type StudentEditRequest,
} from '#/features/edit-requests/records'
import {StudentEditRequestsCubit} from '#/features/edit-requests/StudentEditRequestsCubit'
import {fullNameOf} from '#/session/fullNameOf'
import {useLeavePage} from '#/session/useLeavePage'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** One request, old beside new. The office corrects what it must, and approves or rejects it, once. */
export function StudentEditRequestDetailScreen({extra: opened}: ScreenProps<StudentEditRequest>) {
  const {t} = useTexts()
  const padding = usePagePadding()
  const requests = useHolder(StudentEditRequestsCubit)
  const {items} = useHolderState(requests, state => state.requests)
  const [corrections, setCorrections] = useState<Corrections>({})
  const entries = useFormEntries(['edit-request-review', opened.id])
  useLoadingOverlay(useHolderState(requests, state => state.saving))
  // Somebody else may have decided since the list was loaded.
  useLoad(() => requests.loadRequests({student_user_id: opened.student_user_id}))
  const request = items.find(({id}) => id === opened.id) ?? opened
  const isOpen = request.status === 'PENDING'
  return (
    <Screen title={t('studentEditReq.detailTitle')}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={[padding, {gap: 12}]}>
        <Head request={request} />
        <Text role="heading" variant="subtitle" weight="bold">
          {t('studentEditReq.changes')}
        </Text>
        <FormKept value={entries}>
          <Changes
            request={request}
            corrections={isOpen ? corrections : {}}
            onCorrect={isOpen ? setCorrections : undefined}
          />
          {isOpen ? (
            <ReviewForm request={request} corrections={corrections} entries={entries} />
          ) : (
            <Review request={request} />
          )}
        </FormKept>
      </ScrollView>
      <KeyboardRoom />
    </Screen>
  )
}

/** Who asks, for whom, and why. */
function Head({request}: {request: StudentEditRequest}) {
  const {t} = useTexts()
  const colors = useColors()
  const place = editRequestPlace(request)
  const sender = request.submitted_by && fullNameOf(request.submitted_by)
  const note = request.note?.trim()
  return (
    <SurfaceCard style={{gap: 8}}>
      <View style={{flexDirection: 'row', alignItems: 'center', gap: 12}}>
        <Text weight="bold" grow>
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
        <View style={{padding: 12, borderRadius: 12, backgroundColor: colors.tint}}>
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

function Changes({request: {changes}, corrections, onCorrect}: ChangesProps) {
  const requests = useHolder(StudentEditRequestsCubit)
  const {customFields} = useHolderState(requests)
  const isAboutOwnFields = changes.some(change => change.custom_field_id)
  useLoad(() => isAboutOwnFields && requests.loadCustomFields(), [isAboutOwnFields])
  return changes.map(change => {
    const key = changeKey(change)
    return (
      <EditRequestChangeRow
        key={key}
        change={change}
        customField={customFields.find(({id}) => id === change.custom_field_id)}
        value={proposedValue(change, corrections)}
        onChange={onCorrect && (value => onCorrect({...corrections, [key]: value}))}
      />
    )
  })
}

interface ReviewFormProps {
  request: StudentEditRequest
  corrections: Corrections
  entries: FormEntries
}

function ReviewForm({request, corrections, entries}: ReviewFormProps) {
  const {t} = useTexts()
  const requests = useHolder(StudentEditRequestsCubit)
  const leave = useLeavePage()
  const [notes, setNotes] = useState('')
  const amendments = amendmentsOf(request.changes, corrections)
  const isSaving = useHolderState(requests, state => state.saving)
  useAskBeforeLeaving(notes.trim() !== '' || amendments.length > 0, {isSaving})
  const review = (status: 'APPROVED' | 'REJECTED') => () =>
    void saveOnce('edit-request-review', request.id, () => entries.save(() => save(status)))
  const save = async (status: 'APPROVED' | 'REJECTED') => {
    const review_notes = notes.trim()
    await requests.reviewRequest(request, {
      id: request.id,
      status,
      ...(review_notes && {review_notes}),
      ...(status === 'APPROVED' && {amendments}),
    })
    showAppSnackbar(
      t(status === 'APPROVED' ? 'studentEditReq.approvedMsg' : 'studentEditReq.rejectedMsg'),
      'success',
    )
    leave()
  }
  return (
    <>
      <TextField label={t('studentEditReq.notes')} lines={3} value={notes} onChange={setNotes} />
      <RejectApproveButtons onReject={review('REJECTED')} onApprove={review('APPROVED')} />
    </>
  )
}

/** Who has decided, and what the office has said to it. */
function Review({request}: {request: StudentEditRequest}) {
  const {t} = useTexts()
  const notes = request.review_notes?.trim()
  const name = request.reviewed_by && fullNameOf(request.reviewed_by)
  if (!notes && !name) return null
  return (
    <SurfaceCard style={{gap: 4}}>
      {name ? (
        <Text variant="label" weight="regular" tone="muted">
          {t('studentEditReq.reviewedBy', {name})}
        </Text>
      ) : null}
      {notes ? <WrittenText selectable text={notes} /> : null}
    </SurfaceCard>
  )
}
