import {useEffect, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {saveOnce} from '#/components/saveOnce'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import {unsentComments, type WrittenComment} from '#/features/announcement-detail/unsentComments'
import {ensureContentRulesAccepted} from '#/features/safety/ensureContentRulesAccepted'
import {isBusy, uploadedFileIds, uploadedFiles} from '#/school/files/AttachmentUploadCubit'
import {pickComposerAttachments} from '#/school/files/pickComposerAttachments'
import {useAttachments} from '#/school/files/useAttachments'
import {WritingBar} from '#/school/files/WritingBar'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useOwnHolder, usePage} from '#/state/useHolder'

const mostFiles = 5

/** Where one answers parents. What could not be sent stays as it was written. */
export function AnnouncementCommentComposer({postId}: {postId: string}) {
  const {t} = useTexts()
  const page = usePage()
  const detail = useHolder(NotificationDetailBloc)
  const unsent = useOwnHolder(() => unsentComments.open(postId, {joinsSending: true}))
  const attachments = useAttachments(mostFiles, unsent.found?.files)
  const {drafts} = useHolderState(attachments)
  const [text, setText] = useState(unsent.found?.text ?? '')
  const [isSending, setIsSending] = useState(false)
  const isWritten = text.trim() !== '' || drafts.length > 0
  const written = {text, files: uploadedFiles({drafts})}
  useAskBeforeLeaving(isWritten, {isSaving: isSending})
  useEffect(() => unsent.keep(() => (isWritten ? written : undefined)), [text, drafts])

  /** What was written or added meanwhile stays. */
  const takeOut = ({text: sentText, files}: WrittenComment) => {
    setText(now => (now === sentText ? '' : now))
    for (const {key, fileId} of attachments.state.drafts)
      if (files.some(file => file.fileId === fileId)) attachments.remove(key)
  }
  /** Shows how it goes with a comment. */
  const follow = async (comment: WrittenComment, sending: Promise<unknown>) => {
    setIsSending(true)
    try {
      await sending
      takeOut(comment)
    } finally {
      setIsSending(false)
    }
  }
  useEffect(() => {
    const {found, sending, since} = unsent
    if (!found) return
    const outcome = sending
      ? follow(found, sending).then(() => detail.refresh())
      : since && detail.hasReply(found.text, since).then(isSent => isSent && takeOut(found))
    // It stays there, and whoever sends it once more does not do it twice.
    if (outcome) outcome.catch(() => {})
  }, [])

  const send = () =>
    saveOnce('comment-send', postId, async () => {
      if (isBusy({drafts})) return showAppSnackbar(t('notif.attach.busy'), 'warning')
      if (drafts.some(({status}) => status === 'failed'))
        return showAppSnackbar(t('attach.failed'), 'warning')
      if (!isWritten || !(await ensureContentRulesAccepted(page))) return
      await follow(
        written,
        unsent.send(since => detail.createReply(text, uploadedFileIds({drafts}), since)),
      )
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
