import {dismissFailure} from '#/components/floating/snackbar'
import type {MessageComposer} from '#/features/messaging/MessageComposer'
import {pickComposerAttachments} from '#/school/files/pickComposerAttachments'
import {WritingBar} from '#/school/files/WritingBar'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolderState, usePage} from '#/state/useHolder'

interface ThreadComposerProps {
  composer: MessageComposer
  /** False while the thread is not known yet. */
  isReady: boolean
  /** Letters to parents have paragraphs: there Enter begins a new line. */
  isTicket: boolean
}

/** The field for the next message. */
export function ThreadComposer({composer, isReady, isTicket}: ThreadComposerProps) {
  const {t} = useTexts()
  const page = usePage()
  const {attachments} = composer
  const text = useHolderState(composer, state => state.text)
  const pickChatAttachments = async () => {
    const written = composer.state.text
    const caption = await pickComposerAttachments(page, attachments, {caption: written})
    if (caption !== undefined) composer.sendWhenUploaded(caption, written)
  }
  const send = () => {
    if (!isReady) return
    dismissFailure()
    composer.send()
  }
  return (
    <WritingBar
      text={text}
      onChange={typed => composer.write(typed)}
      hint={t('Type a message')}
      attachments={attachments}
      onAttach={() => void pickChatAttachments()}
      sendLabel={t('msg.send')}
      onSend={send}
      isReady={isReady}
      sendsOnEnter={!isTicket}
    />
  )
}
