import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {PageFoot} from '#/components/PageFoot'
import {Pressable} from '#/components/Pressable'
import {TextField} from '#/components/TextField'
import {ComposerAttachmentStrip} from '#/features/files/ComposerAttachmentStrip'
import {pickComposerAttachments} from '#/features/files/pickComposerAttachments'
import type {MessageComposer} from '#/features/messaging/MessageComposer'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {paperPlaneTiltIcon} from '#/icons/paperPlaneTiltIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState, usePage} from '#/state/useHolder'

interface ThreadComposerProps {
  composer: MessageComposer
  /** False while the thread is not known yet. */
  isReady: boolean
}

/** Where the next message is written; it stands on the keyboard. */
export function ThreadComposer({composer, isReady}: ThreadComposerProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const {attachments} = composer
  const text = useHolderState(composer, state => state.text)
  const {drafts} = useHolderState(attachments)
  const attach = async () => {
    const caption = await pickComposerAttachments(page, attachments, {caption: composer.state.text})
    if (caption !== undefined) composer.sendWhenUploaded(caption)
  }
  const send = () => isReady && composer.send()
  return (
    <PageFoot>
      <ComposerAttachmentStrip attachments={attachments} />
      <View style={{flexDirection: 'row', alignItems: 'flex-end', gap: 8}}>
        <View style={{paddingVertical: 4}}>
          <IconButton
            icon={paperclipIcon}
            label={t('notif.attach.add')}
            color={colors.asText(colors.brand)}
            isDisabled={drafts.length >= attachments.maximum}
            onPress={() => void attach()}
          />
        </View>
        <View style={{flex: 1}}>
          <TextField
            value={text}
            onChange={typed => composer.write(typed)}
            hint={t('Type a message')}
            mostLines={4}
            enterKeyHint="send"
            onSubmit={send}
          />
        </View>
        <Pressable
          label={t('msg.send')}
          disabled={!isReady}
          onPress={send}
          style={{
            width: 48,
            height: 48,
            marginVertical: 2,
            borderRadius: 24,
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: colors.asFill(colors.brand),
            opacity: isReady ? 1 : 0.45,
          }}
        >
          <Icon icon={paperPlaneTiltIcon} size={22} look="fill" color={colors.onFill} directional />
        </Pressable>
      </View>
    </PageFoot>
  )
}
