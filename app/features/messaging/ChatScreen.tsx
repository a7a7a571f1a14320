import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {Icon} from '#/components/Icon'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {PageFoot} from '#/components/PageFoot'
import {Screen} from '#/components/Screen'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {MessageThread} from '#/features/messaging/MessageThread'
import {MessageThreadCubit} from '#/features/messaging/MessageThreadCubit'
import {type ConversationSummary, conversationTitle, othersIn} from '#/features/messaging/records'
import {bellIcon} from '#/icons/bellIcon'
import {bellSlashIcon} from '#/icons/bellSlashIcon'
import {lockOpenIcon} from '#/icons/lockOpenIcon'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {UserAvatar} from '#/school/files/UserAvatar'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** The messages between two members of the staff. */
export function ChatScreen({extra}: ScreenProps<ConversationSummary>) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const userId = useSession().user?.id
  const chat = useHolder(MessageThreadCubit, () => new MessageThreadCubit(extra.id, extra))
  const conversation = useHolderState(chat, state => state.conversation) ?? extra
  const [isMuted, setIsMuted] = useState(false)
  const others = othersIn(conversation, userId)
  const name = conversationTitle(conversation, userId, texts)
  const isBlocked = conversation.viewer_has_blocked

  const toggleMuted = () =>
    saveOnce('chat-mute', extra.id, async () => {
      await chat.setMuted(!isMuted)
      setIsMuted(!isMuted)
      showAppSnackbar(t(isMuted ? 'Notifications unmuted' : 'Notifications muted'))
    })
  const toggleChatBlock = async () => {
    const question = {
      title: t('safety.chat.blockConfirmTitle'),
      message: t('safety.chat.blockConfirmBody'),
      confirmLabel: t('safety.chat.block'),
      isDestructive: true,
    }
    if (!isBlocked && !(await showConfirmDialog(page, question))) return
    await saveOnce('chat-block', extra.id, async () => {
      await chat.setBlocked(!isBlocked)
      showAppSnackbar(t(isBlocked ? 'safety.chat.unblockedSnack' : 'safety.chat.blockedSnack'), 'success')
    })
  }
  return (
    <Screen
      title={name}
      tabTitle={t('Messages')}
      picture={<UserAvatar fileId={others[0]?.avatar_file_id} name={name} radius={18} />}
      actions={
        <MoreOptionsButton
          items={[
            {
              icon: isMuted ? bellIcon : bellSlashIcon,
              label: t(isMuted ? 'Unmute notifications' : 'Mute notifications'),
              onPress: () => void toggleMuted(),
            },
            others.length === 1 && {
              icon: isBlocked ? lockOpenIcon : prohibitIcon,
              label: t(isBlocked ? 'safety.chat.unblock' : 'safety.chat.block'),
              isDestructive: !isBlocked,
              onPress: () => void toggleChatBlock(),
            },
          ]}
        />
      }
    >
      <MessageThread
        thread={chat}
        closedNote={isBlocked ? <BlockedBanner onUnblock={() => void toggleChatBlock()} /> : undefined}
      />
    </Screen>
  )
}

function BlockedBanner({onUnblock}: {onUnblock: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <PageFoot>
      <View style={beside.medium}>
        <Icon icon={prohibitIcon} color={colors.asText(colors.error)} />
        <Text grow>{t('safety.chat.blockedBanner')}</Text>
        <Button look="plain" label={t('safety.chat.unblock')} onPress={onUnblock} />
      </View>
    </PageFoot>
  )
}
