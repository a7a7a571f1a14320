import {useEffect, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {saveOnce} from '#/components/saveOnce'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import {type UnsentComment, unsentComment} from '#/features/announcement-detail/unsentComments'
import {
  AttachmentUploadCubit,
  isBusy,
  uploadedFileIds,
  uploadedFiles,
} from '#/features/files/AttachmentUploadCubit'
import {pickComposerAttachments} from '#/features/files/pickComposerAttachments'
import {WritingBar} from '#/features/files/WritingBar'
import {ensureContentRulesAccepted} from '#/features/safety/ensureContentRulesAccepted'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useOwnHolder, usePage} from '#/state/useHolder'

const mostFiles = 5

/** Where one answers parents. What could not be sent stays as it was written. */
export function AnnouncementCommentComposer({postId}: {postId: string}) {
  const {t} = useTexts()
  const page = usePage()
  const detail = useHolder(NotificationDetailBloc)
  const attachments = useOwnHolder(() => new AttachmentUploadCubit(mostFiles))
  const {drafts} = useHolderState(attachments)
  const [text, setText] = useState('')
  const [isSending, setIsSending] = useState(false)
  const [unsent] = useState(() => unsentComment(postId))
  useAskBeforeLeaving(text.trim() !== '' || drafts.length > 0, {isSaving: isSending})

  /** Shows how it goes with a comment. What was written or added meanwhile stays. */
  const follow = async ({text: sentText, files, sending}: UnsentComment) => {
    setIsSending(true)
    try {
      await sending
      setText(now => (now === sentText ? '' : now))
      for (const {key, fileId} of attachments.state.drafts)
        if (files.some(file => file.fileId === fileId)) attachments.remove(key)
      unsent.forget()
    } catch (error) {
      // Else it waits for whoever comes back.
      if (!attachments.isClosed) unsent.forget()
      throw error
    } finally {
      setIsSending(false)
    }
  }
  useEffect(() => {
    const left = unsent.read()
    if (!left) return
    setText(left.text)
    attachments.seedExisting(left.files)
    follow(left).then(
      () => detail.refresh(),
      () => {},
    )
  }, [])

  const send = () =>
    saveOnce('comment-send', postId, async () => {
      if (isBusy(attachments.state)) return showAppSnackbar(t('notif.attach.busy'), 'warning')
      const {drafts} = attachments.state
      if (drafts.some(({status}) => status === 'failed'))
        return showAppSnackbar(t('attach.failed'), 'warning')
      if (text.trim() === '' && drafts.length === 0) return
      if (!(await ensureContentRulesAccepted(page))) return
      const sending = detail.createReply(text, uploadedFileIds({drafts}))
      const comment = {text, files: uploadedFiles({drafts}), sending}
      unsent.keep(comment)
      await follow(comment)
      showAppSnackbar(t('notif.comments.sent'), 'success')
    })
  return (
    <WritingBar
      text={text}
      onChange={setText}
      hint={t('notif.comments.write')}
      attachments={attachments}
      onAttach={() => void pickComposerAttachments(page, attachments)}
      sendLabel={t('notif.comments.send')}
      onSend={() => void send()}
      isSending={isSending}
    />
  )
}
