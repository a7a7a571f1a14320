import {useEffect, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {useSaving} from '#/components/useSaving'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import {unsentComments, type WrittenComment} from '#/features/announcement-detail/unsentComments'
import {ensureContentRulesAccepted} from '#/features/safety/ensureContentRulesAccepted'
import {hindranceOf, keptFiles, uploadedFileIds} from '#/school/files/AttachmentUploadCubit'
import {pickComposerAttachments} from '#/school/files/pickComposerAttachments'
import {useAttachments} from '#/school/files/useAttachments'
import {WritingBar} from '#/school/files/WritingBar'
import {useTexts} from '#/shell/texts/useTexts'
import {equalValues} from '#/state/equalValues'
import {useHolder, useHolderState, useOwnHolder, usePage} from '#/state/useHolder'

const mostFiles = 5

/** The field for a comment. One that could not be sent stays in it. */
export function AnnouncementCommentComposer({postId}: {postId: string}) {
  const {t} = useTexts()
  const page = usePage()
  const detail = useHolder(NotificationDetailBloc)
  const unsent = useOwnHolder(() => unsentComments.open(postId))
  const attachments = useAttachments(mostFiles, unsent.found?.files)
  const {drafts} = useHolderState(attachments)
  const [text, setText] = useState(unsent.found?.text ?? '')
  const isWritten = text.trim() !== '' || drafts.length > 0
  const written = {text, files: keptFiles({drafts})}
  const {isSaving, save, add, settle, findEarlier} = useSaving(['comment', postId], unsent, written, {
    isNew: true,
    list: () => detail.listOwnReplies(),
    describe: ({body}) => [body || t('notif.comments')],
    isSame: ({body, attachments}, {text, files}) =>
      body === text.trim() &&
      equalValues(
        attachments.map(({file_id}) => file_id),
        files.map(({fileId}) => fileId),
      ),
  })
  /** The comment was sent off before the page was opened again. */
  const [isOnItsWay, setIsOnItsWay] = useState(unsent.sending !== undefined)
  const isSending = isSaving || isOnItsWay
  useAskBeforeLeaving(isWritten, {isSaving: isSending, giveUp: () => unsent.giveUp()})
  useEffect(() => unsent.keep(() => (isWritten ? written : undefined)), [text, drafts])

  /** Text and files that were added meanwhile stay. */
  const takeOut = ({text: sentText, files}: WrittenComment) => {
    setText(now => (now === sentText ? '' : now))
    for (const {key, fileId} of attachments.state.drafts)
      if (files.some(file => file.fileId === fileId)) attachments.remove(key)
  }
  useEffect(() => {
    const {found, sending} = unsent
    if (!found) return
    const look = async () => {
      if (sending) await sending.then(() => detail.refresh())
      else if (!(await findEarlier())) return
      takeOut(found)
    }
    // Where that fails the comment stays in the field. Before it is sent again, `useSaving` looks for it.
    look()
      .catch(() => {})
      .finally(() => setIsOnItsWay(false))
  }, [])

  const send = () =>
    save(async () => {
      const hindrance = hindranceOf({drafts})
      if (hindrance) return showAppSnackbar(t(hindrance), 'warning')
      if (!isWritten || !(await ensureContentRulesAccepted(page))) return
      await detail.createReply(text, uploadedFileIds({drafts}), add)
      settle()
      takeOut(written)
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
