import {Text} from '#/components/Text'
import {MessageComposers} from '#/features/messaging/MessageComposers'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolderState} from '#/state/useHolder'

/** Marks a conversation in which the user has written text that is neither sent nor on its way. */
export function UnsentMark({conversationId}: {conversationId: string}) {
  const {t} = useTexts()
  const isUnsent = useHolderState(service(MessageComposers), ({unsentIn}) => unsentIn.has(conversationId))
  if (!isUnsent) return null
  return (
    <Text variant="label" tone="error">
      {t('msg.unsent')}
    </Text>
  )
}
