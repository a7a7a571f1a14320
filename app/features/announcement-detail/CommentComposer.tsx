import {useEffect, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {saveOnce} from '#/components/saveOnce'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import {unsentComment} from '#/features/announcement-detail/unsentComments'
import {AttachmentUploadCubit, isBusy, uploadedFileIds} from '#/features/files/AttachmentUploadCubit'
import {pickComposerAttachments} from '#/features/files/pickComposerAttachments'
import {WritingBar} from '#/features/files/WritingBar'
import {ensureContentRulesAccepted} from '#/features/safety/ensureContentRulesAccepted'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useOwnHolder, usePage} from '#/state/useHolder'

const mostFiles = 5

/** Where one answers parents. What could not be sent stays as it was written. */
export function CommentComposer({postId}: {postId: string}) {
  const {t} = useTexts()
  const page = usePage()
  const detail = useHolder(NotificationDetailBloc)
  const attachments = useOwnHolder(() => new AttachmentUploadCubit(mostFiles))
  const {drafts} = useHolderState(attachments)
  const [text, setText] = useState('')
  const [isSending, setIsSending] = useState(false)
  const [unsent] = useState(() => unsentComment(postId))
  useAskBeforeLeaving(text.trim() !== '' || drafts.length > 0, {isSaving: isSending})
  useEffect(() => {
    const returned = unsent.take()
    if (!returned) return
    setText(returned.text)
    attachments.seedExisting(returned.files)
  }, [])

  const send = () =>
    saveOnce('comment-send', postId, async () => {
      if (isBusy(attachments.state)) return showAppSnackbar(t('notif.attach.busy'), 'warning')
      const {drafts: sent} = attachments.state
      if (sent.some(({status}) => status === 'failed')) return showAppSnackbar(t('attach.failed'), 'warning')
      if (text.trim() === '' && sent.length === 0) return
      if (!(await ensureContentRulesAccepted(page))) return
      setIsSending(true)
      try {
        await detail.createReply(text, uploadedFileIds({drafts: sent}))
        // What was written or added meanwhile stays.
        setText(now => (now === text ? '' : now))
        for (const {key} of sent) attachments.remove(key)
        showAppSnackbar(t('notif.comments.sent'), 'success')
      } catch (error) {
        const files = sent.flatMap(draft => (draft.fileId ? {...draft, fileId: draft.fileId} : []))
        if (attachments.isClosed) unsent.keep({text, files})
        throw error
      } finally {
        setIsSending(false)
      }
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
