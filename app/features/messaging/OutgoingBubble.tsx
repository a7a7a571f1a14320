import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {BubbleFrame, MessageText} from '#/features/messaging/MessageBubble'
import type {OutgoingMessage} from '#/features/messaging/MessageComposer'
import {clockIcon} from '#/icons/clockIcon'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {AttachmentThumbnail} from '#/school/files/AttachmentThumbnail'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

interface OutgoingBubbleProps {
  message: OutgoingMessage
  /** False for what was being written when nobody could write any more. */
  isSending: boolean
}

/** A message that has not reached the server yet. */
export function OutgoingBubble({message: {body, drafts}, isSending}: OutgoingBubbleProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <BubbleFrame isMine>
      {drafts.length > 0 ? (
        <View style={[columns.small, {flexWrap: 'wrap', width: drafts.length === 1 ? 160 : 248}]}>
          {drafts.map(({key, name, mimeType, file, fileId = ''}) => (
            <View key={key} style={{width: drafts.length === 1 ? 160 : 120}}>
              <AttachmentThumbnail
                attachment={{fileId, filename: name, mimeType}}
                file={file}
                onPress={() => {}}
              />
            </View>
          ))}
        </View>
      ) : null}
      <MessageText text={body} isMine />
      <View style={[beside.tiny, {alignSelf: 'flex-end'}]}>
        <Icon icon={isSending ? clockIcon : warningCircleIcon} size={12} color={colors.onFill} />
        <Text size={11} tone="onFill">
          {t(isSending ? 'msg.sending' : 'msg.unsent')}
        </Text>
      </View>
    </BubbleFrame>
  )
}
