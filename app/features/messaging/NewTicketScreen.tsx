import {useEffect, useState} from 'react'
import {Button} from '#/components/Button'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {SelectionField} from '#/components/SelectionField'
import {TextField} from '#/components/TextField'
import {createTicketOnce} from '#/features/messaging/createTicketOnce'
import {messagePages} from '#/features/messaging/messagingAccess'
import type {NewTicketPreset} from '#/features/messaging/records'
import {unsentTickets} from '#/features/messaging/unsentTickets'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {paperPlaneTiltIcon} from '#/icons/paperPlaneTiltIcon'
import {studentIcon} from '#/icons/studentIcon'
import {isBusy, uploadedFileIds, uploadedFiles} from '#/school/files/AttachmentUploadCubit'
import {ComposerAttachmentStrip} from '#/school/files/ComposerAttachmentStrip'
import {pickComposerAttachments} from '#/school/files/pickComposerAttachments'
import {useAttachments} from '#/school/files/useAttachments'
import {chosenStudentLabel} from '#/school/students/records'
import {showStudentPickerSheet} from '#/school/students/showStudentPickerSheet'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolderState, useOwnHolder, usePage} from '#/state/useHolder'

const mostFiles = 5

/** Writes to a student's parents. The page is left with the new ticket's id; after a reload it leads there itself. */
export function NewTicketScreen({extra}: ScreenProps<NewTicketPreset | undefined>) {
  const {t} = useTexts()
  const page = usePage()
  const leave = useLeavePage()
  const {ticket: ticketPage} = messagePages(useSession())
  // A page that was loaded again no longer knows for whom it had been opened.
  const unsent = useOwnHolder(() =>
    unsentTickets.open(extra?.studentUserId ?? unsentTickets.list()[0]?.place),
  )
  const {found} = unsent
  const attachments = useAttachments(mostFiles, found?.files)
  const files = useHolderState(attachments)
  const [student, setStudent] = useState(found?.student ?? extra)
  const [title, setTitle] = useState(found?.title ?? '')
  const [body, setBody] = useState(found?.body ?? '')
  const hasChanges = title !== '' || body !== '' || files.drafts.length > 0
  useEffect(() => {
    if (found) showAppSnackbar(t('form.inputIsBack'), 'info')
  }, [])
  useEffect(
    () => unsent.keep(() => (hasChanges ? {student, title, body, files: uploadedFiles(files)} : undefined)),
    [student, title, body, files],
  )

  const pickTicketStudent = async () => {
    const picked = await showStudentPickerSheet(page)
    if (picked) setStudent({studentUserId: picked.user_id, studentName: chosenStudentLabel(picked)})
  }
  const submitNewTicket = async () => {
    const hindrance = isBusy(files)
      ? 'notif.attach.busy'
      : files.drafts.some(({status}) => status === 'failed') && 'attach.failed'
    if (!student || hindrance) {
      if (hindrance) showAppSnackbar(t(hindrance), 'warning')
      return
    }
    const fileIds = uploadedFileIds(files)
    const input = {
      student_user_id: student.studentUserId,
      body: body.trim(),
      ...(title.trim() && {title: title.trim()}),
      ...(fileIds.length > 0 && {attachment_file_ids: fileIds}),
    }
    const ticket = await unsent.send(since => createTicketOnce(input, since))
    leave(() => {
      const router = service(Router)
      // Who opened it before a reload waits no longer for an answer.
      if (router.canPop && !router.current?.kept) router.pop(ticket.id)
      else void router.replace(ticketPage, {ticketId: ticket.id})
    })
  }
  return (
    <FormScreen
      title={t('msg.newTicket')}
      saveLabel={t('Send')}
      saveIcon={paperPlaneTiltIcon}
      flight={['ticket-create', undefined]}
      keepsInput
      hasChanges={hasChanges}
      isReady={student !== undefined && body.trim() !== ''}
      onSave={submitNewTicket}
    >
      <SelectionField
        icon={studentIcon}
        label={t('field.student')}
        isRequired
        hint={t('Select Student')}
        value={student?.studentName}
        onPress={() => void pickTicketStudent()}
      />
      <TextField
        hint={t('msg.ticket.titleHint')}
        value={title}
        onChange={setTitle}
        enterKeyHint="next"
        onSubmit={() => {}}
      />
      <TextField lines={4} hint={t('msg.ticket.bodyHint')} value={body} onChange={setBody} />
      <ComposerAttachmentStrip attachments={attachments} />
      <Button
        look="tinted"
        icon={paperclipIcon}
        label={t('notif.attach.add')}
        isDisabled={attachments.room < 1}
        onPress={() => void pickComposerAttachments(page, attachments)}
      />
    </FormScreen>
  )
}
