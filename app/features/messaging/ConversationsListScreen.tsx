import {useState} from 'react'
import {View} from 'react-native'
import {Dot} from '#/components/Dot'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {HolderList} from '#/components/HolderList'
import {SearchBar} from '#/components/SearchBar'
import {Text} from '#/components/Text'
import {TimeAgo} from '#/components/TimeAgo'
import {MessagingBloc} from '#/features/messaging/MessagingBloc'
import {messagePages} from '#/features/messaging/messagingAccess'
import {ReadMessages} from '#/features/messaging/ReadMessages'
import {type ConversationSummary, conversationTitle, isUnread, othersIn} from '#/features/messaging/records'
import {UnreadCard} from '#/features/messaging/UnreadCard'
import {UnsentMark} from '#/features/messaging/UnsentMark'
import {chatCircleTextIcon} from '#/icons/chatCircleTextIcon'
import {UserAvatar} from '#/school/files/UserAvatar'
import {fullNameOf} from '#/session/fullNameOf'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The user's conversations with colleagues, the latest message first. */
export function ConversationsListScreen() {
  const texts = useTexts()
  const {t} = texts
  const userId = useSession().user?.id
  const messaging = useHolder(MessagingBloc)
  const [search, setSearch] = useState('')
  useLoad(() => messaging.loadConversations())
  const wanted = normalizeArabicSearchText(search)
  const nameOf = (conversation: ConversationSummary) => conversationTitle(conversation, userId, texts)
  const namesIn = (conversation: ConversationSummary) =>
    othersIn(conversation, userId).map(fullNameOf).join(' ')
  return (
    <View style={{flex: 1}}>
      <SearchBar hint={t('msg.searchPeople')} onSearch={setSearch} />
      <HolderList
        holder={messaging}
        part="conversations"
        siftedBy={search}
        select={all => all.filter(one => normalizeArabicSearchText(namesIn(one)).includes(wanted))}
        nameOf={nameOf}
        empty={{icon: chatCircleTextIcon, message: t(search ? 'No items' : 'No messages yet')}}
        row={conversation => <ConversationTile conversation={conversation} />}
      />
    </View>
  )
}

function ConversationTile({conversation}: {conversation: ConversationSummary}) {
  const texts = useTexts()
  const colors = useColors()
  const session = useSession()
  const userId = session.user?.id
  const mark = useHolderState(service(ReadMessages), ({marks}) => marks.get(conversation.id))
  const isNew = isUnread(conversation, userId, mark)
  const title = conversationTitle(conversation, userId, texts)
  const {last_message} = conversation
  return (
    <UnreadCard
      isUnread={isNew}
      onPress={() => void service(Router).push(messagePages(session).chat, conversation)}
    >
      <View style={beside.medium}>
        <UserAvatar fileId={othersIn(conversation, userId)[0]?.avatar_file_id} name={title} radius={24} />
        <View style={{flex: 1, gap: space.hair}}>
          <View style={beside.small}>
            <Text weight={isNew ? 'bold' : 'medium'} numberOfLines={1} grow>
              {title}
            </Text>
            {last_message ? (
              <TimeAgo time={last_message.created_at} tone={isNew ? 'accent' : 'muted'} />
            ) : null}
          </View>
          {last_message?.body ? (
            <Text variant="label" weight="regular" tone="muted" numberOfLines={1}>
              {last_message.body}
            </Text>
          ) : null}
          <UnsentMark conversationId={conversation.id} />
        </View>
        {isNew ? <Dot color={colors.brand} /> : null}
      </View>
    </UnreadCard>
  )
}
