import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Screen} from '#/components/Screen'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {type AttachmentItem, AttachmentsSection} from '#/school/files/AttachmentsSection'
import {AttachmentUploadCubit, isBusy, uploadedFileIds} from '#/school/files/AttachmentUploadCubit'
import {ComposerAttachmentStrip} from '#/school/files/ComposerAttachmentStrip'
import {pickComposerAttachments} from '#/school/files/pickComposerAttachments'
import {useHolderState, useOwnHolder, usePage} from '#/state/useHolder'

/** A message with attachments in its simplest form, and the same message when it is sent. */
export function ComposerScreen() {
  const page = usePage()
  const attachments = useOwnHolder(() => new AttachmentUploadCubit())
  const state = useHolderState(attachments)
  const [caption, setCaption] = useState('')
  const [sent, setSent] = useState<readonly AttachmentItem[]>([])
  const attach = async () =>
    setCaption((await pickComposerAttachments(page, attachments, {caption})) ?? caption)
  const send = () => {
    const items = state.drafts.map(({key, name, fileId = '', ...draft}) => ({
      ...draft,
      id: String(key),
      fileId,
      filename: name,
    }))
    setSent(items)
  }
  return (
    <Screen title="Composer">
      <View style={{flex: 1}}>
        <AttachmentsSection attachments={sent} />
        <Text testID="ids">{uploadedFileIds(state).join(' ')}</Text>
      </View>
      <ComposerAttachmentStrip attachments={attachments} />
      <View style={{gap: 8, padding: 8}}>
        <TextField label="Message" mostLines={4} value={caption} onChange={setCaption} />
        <Button label="Attach" look="tinted" onPress={attach} />
        <Button label="Send now" isDisabled={isBusy(state)} onPress={send} />
      </View>
    </Screen>
  )
}
