import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {PageFoot} from '#/components/PageFoot'
import {Pressable} from '#/components/Pressable'
import {Spinner} from '#/components/Spinner'
import {TextField} from '#/components/TextField'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {paperPlaneTiltIcon} from '#/icons/paperPlaneTiltIcon'
import type {AttachmentUploadCubit} from '#/school/files/AttachmentUploadCubit'
import {ComposerAttachmentStrip} from '#/school/files/ComposerAttachmentStrip'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, faded, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState} from '#/state/useHolder'

interface WritingBarProps {
  text: string
  onChange: (text: string) => void
  hint: string
  attachments: AttachmentUploadCubit
  onAttach: () => void
  sendLabel: string
  onSend: () => void
  /** False while there is nothing to send. */
  isReady?: boolean
  isSending?: boolean
  sendsOnEnter?: boolean
}

/** The bar for writing a message: a text and its files. It stands on the keyboard. */
export function WritingBar({
  text,
  onChange,
  hint,
  attachments,
  onAttach,
  sendLabel,
  onSend,
  isReady = true,
  isSending = false,
  sendsOnEnter = true,
}: WritingBarProps) {
  const {t} = useTexts()
  const colors = useColors()
  const room = useHolderState(attachments, () => attachments.room)
  return (
    <PageFoot>
      <ComposerAttachmentStrip attachments={attachments} />
      <View style={{flexDirection: 'row', alignItems: 'flex-end', gap: space.small}}>
        <View style={{paddingVertical: space.tiny}}>
          <IconButton
            icon={paperclipIcon}
            label={t('notif.attach.add')}
            color={colors.asText(colors.brand)}
            isDisabled={room < 1}
            onPress={onAttach}
          />
        </View>
        <View style={{flex: 1}}>
          <TextField
            value={text}
            onChange={onChange}
            hint={hint}
            mostLines={4}
            {...(sendsOnEnter && {enterKeyHint: 'send', onSubmit: onSend})}
          />
        </View>
        <Pressable
          label={sendLabel}
          disabled={!isReady}
          aria-busy={isSending}
          onPress={onSend}
          style={{
            width: 48,
            height: 48,
            marginVertical: space.hair,
            borderRadius: corners.round,
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: colors.asFill(colors.brand),
            opacity: isReady ? 1 : faded,
          }}
        >
          {isSending ? (
            <Spinner size={22} color={colors.onFill} />
          ) : (
            <Icon icon={paperPlaneTiltIcon} size={22} look="fill" color={colors.onFill} directional />
          )}
        </Pressable>
      </View>
    </PageFoot>
  )
}
