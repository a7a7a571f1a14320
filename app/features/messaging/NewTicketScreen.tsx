import {useEffect} from 'react'
import {Button} from '#/components/Button'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {SelectionField} from '#/components/SelectionField'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {MessagingRepository} from '#/features/messaging/MessagingRepository'
import {messagePages} from '#/features/messaging/messagingAccess'
import type {NewTicketPreset} from '#/features/messaging/records'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {paperPlaneTiltIcon} from '#/icons/paperPlaneTiltIcon'
import {studentIcon} from '#/icons/studentIcon'
import {
  type ExistingAttachment,
  hindranceOf,
  isBusy,
  keptFiles,
  uploadedFileIds,
} from '#/school/files/AttachmentUploadCubit'
import {ComposerAttachmentStrip} from '#/school/files/ComposerAttachmentStrip'
import {pickComposerAttachments} from '#/school/files/pickComposerAttachments'
import {useAttachments} from '#/school/files/useAttachments'
import {chosenStudentLabel} from '#/school/students/records'
import {showStudentPickerSheet} from '#/school/students/showStudentPickerSheet'
import {fullNameOf} from '#/session/fullNameOf'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {equalValues} from '#/state/equalValues'
import {whileSaving} from '#/state/unsavedChanges'
import {useHolderState, usePage} from '#/state/useHolder'

const mostFiles = 5

interface WrittenTicket {
  readonly student: NewTicketPreset | undefined
  readonly title: string
  readonly body: string
  readonly files: readonly ExistingAttachment[]
}

/** Writes to a student's parents. Answers with the new ticket's id; after a reload the page opens the ticket. */
export function NewTicketScreen({extra}: ScreenProps<NewTicketPreset | undefined>) {
  const {t} = useTexts()
  const page = usePage()
  const leave = useLeavePage()
  const repository = service(MessagingRepository)
  const session = useSession()
  const {ticket: ticketPage} = messagePages(session)
  const opened: WrittenTicket = {student: extra, title: '', body: '', files: []}
  const form = useForm(['ticket', undefined], opened, {
    isNew: true,
    keptAs: ({title, body, files}) => title || body || (files[0]?.name ?? ''),
    list: async ({student}) =>
      (await repository.listTickets({studentUserId: student?.studentUserId}, 0)).items,
    describe: ({title, student, last_message}) => [
      title || last_message?.body,
      student && fullNameOf(student),
      title && last_message?.body,
    ],
    isSame: ({title, last_message}, {files, ...written}) =>
      last_message?.sender_user_id === session.user?.id &&
      (title ?? '') === written.title.trim() &&
      last_message?.body === written.body.trim() &&
      equalValues(
        last_message?.attachments.map(({file_id}) => file_id),
        files.map(({fileId}) => fileId),
      ),
  })
  const {student, title, body} = form.fields
  const attachments = useAttachments(mostFiles, form.fields.files)
  const uploads = useHolderState(attachments)
  useEffect(() => form.change({files: keptFiles(uploads)}), [uploads])

  const pickTicketStudent = async () => {
    const picked = await showStudentPickerSheet(page)
    if (picked)
      form.change({student: {studentUserId: picked.user_id, studentName: chosenStudentLabel(picked)}})
  }
  const submitNewTicket = async () => {
    const hindrance = hindranceOf(uploads)
    if (!student || hindrance) {
      if (hindrance) showAppSnackbar(t(hindrance), 'warning')
      return
    }
    const fileIds = uploadedFileIds(uploads)
    const input = {
      student_user_id: student.studentUserId,
      body: body.trim(),
      ...(title.trim() && {title: title.trim()}),
      ...(fileIds.length > 0 && {attachment_file_ids: fileIds}),
    }
    const ticket = await form.add(() => whileSaving(repository.createTicket(input)))
    leave(() => {
      const router = service(Router)
      // After a reload, the page below no longer waits for an answer.
      if (router.canPop && !router.current?.kept) router.pop(ticket.id)
      else void router.replace(ticketPage, {ticketId: ticket.id})
    })
  }
  return (
    <FormScreen
      title={t('msg.newTicket')}
      saveLabel={t('Send')}
      saveIcon={paperPlaneTiltIcon}
      form={{
        ...form,
        beginnings: form.beginnings && {...form.beginnings, isUploading: isBusy(uploads)},
      }}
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
        onChange={text => form.change({title: text})}
        enterKeyHint="next"
        onSubmit={() => {}}
      />
      <TextField
        lines={4}
        hint={t('msg.ticket.bodyHint')}
        value={body}
        onChange={text => form.change({body: text})}
      />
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
