import {type ReactNode, useEffect, useRef, useState} from 'react'
import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {ErrorView} from '#/components/ErrorView'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {formatIsoDate, parseIsoDate} from '#/components/format/dates'
import {dayHeaderLabel} from '#/components/format/relativeTime'
import {useAsOfNow} from '#/components/format/useNow'
import {LoadMoreIndicator} from '#/components/LoadMoreIndicator'
import {RowName} from '#/components/rowName'
import {SkeletonList} from '#/components/SkeletonList'
import {saveOnce} from '#/components/saveOnce'
import {contentWidth} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {MessageBubble} from '#/features/messaging/MessageBubble'
import type {MessageComposer, OutgoingMessage} from '#/features/messaging/MessageComposer'
import type {MessageThreadCubit} from '#/features/messaging/MessageThreadCubit'
import {OutgoingBubble} from '#/features/messaging/OutgoingBubble'
import {ReadMessages} from '#/features/messaging/ReadMessages'
import {
  canDeleteOwnMessage,
  conversationTitle,
  instantOf,
  studentOfTicket,
  systemLineText,
  type ThreadMessage,
  withoutRepeats,
} from '#/features/messaging/records'
import {ThreadComposer} from '#/features/messaging/ThreadComposer'
import {useIsInForeground} from '#/features/messaging/useIsInForeground'
import {chatCircleTextIcon} from '#/icons/chatCircleTextIcon'
import {LongList} from '#/platform/long-list'
import {say} from '#/platform/spoken'
import {attachmentKind} from '#/school/files/AttachmentThumbnail'
import {fullNameOf} from '#/session/fullNameOf'
import {useSession} from '#/session/useSession'
import {useIsShown} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState, useLoad, usePage} from '#/state/useHolder'

interface MessageThreadProps {
  thread: MessageThreadCubit
  /** Several people write, parents among them: each message says whose it is. */
  isTicket?: boolean
  /** Between the messages and the composer. */
  foot?: ReactNode
  /** Stands in the place of the field where nobody may write. */
  closedNote?: ReactNode
}

/** The messages of a conversation or ticket, the newest at the foot, and the field for the next one. */
export function MessageThread({thread, isTicket = false, foot, closedNote}: MessageThreadProps) {
  const {composer} = thread
  // A ticket that is not known yet may be closed.
  const isReady = useHolderState(thread, ({conversation}) => !!conversation && thread.has('thread'))
  useLoad(() => thread.loadThread())
  useQuestionOfUnreadReply(thread)
  useSpokenMessages(thread)
  const texts = useTexts()
  const userId = useSession().user?.id
  const title = useHolderState(
    thread,
    ({conversation: one}) =>
      one && (one.title || studentOfTicket(one) || conversationTitle(one, userId, texts)),
  )
  useEffect(() => composer.setTitle(title ?? ''), [composer, title])
  const isShown = useIsShown()
  useEffect(() => (isShown ? composer.show() : undefined), [composer, isShown])
  return (
    <View style={{flex: 1}}>
      <Messages thread={thread} isTicket={isTicket} isClosed={closedNote !== undefined} />
      {foot}
      {closedNote ?? <ThreadComposer composer={composer} isReady={isReady} isTicket={isTicket} />}
    </View>
  )
}

/** Marks new messages as read while the foot of the thread is in sight. Returns how to say whether it is. */
function useMarkRead(thread: MessageThreadCubit): (isInSight: boolean) => void {
  const userId = useSession().user?.id
  const [isAtFoot, setIsAtFoot] = useState(true)
  const isInSight = useIsShown() && isAtFoot
  const isInForeground = useIsInForeground()
  const latest = useHolderState(
    thread,
    state => state.thread.messages.findLast(({sender_user_id}) => sender_user_id !== userId)?.id,
  )
  useEffect(() => (isInSight ? service(ReadMessages).watch(thread) : undefined), [thread, isInSight])
  const isRead = isInSight && isInForeground && latest !== undefined
  useEffect(() => {
    if (isRead) void thread.markRead()
  }, [thread, isRead, latest])
  return setIsAtFoot
}

/** On other pages a banner says the message. */
function useSpokenMessages(thread: MessageThreadCubit): void {
  const {t} = useTexts()
  const userId = useSession().user?.id
  const isShown = useIsShown()
  const messages = useHolderState(thread, state => (thread.has('thread') ? state.thread.messages : undefined))
  const latest = useRef<number>(undefined)
  useEffect(() => {
    if (!messages) return
    const known = latest.current
    latest.current = Math.max(0, ...messages.map(message => instantOf(message.created_at)))
    if (known === undefined || !isShown) return
    for (const {created_at, body, attachments, sender, sender_user_id} of messages) {
      const isNew = instantOf(created_at) > known && sender_user_id !== userId
      const content = body || attachments.map(({file}) => t(attachmentKind(file?.mime_type ?? ''))).join(', ')
      if (isNew && content) say([sender && fullNameOf(sender), content].filter(Boolean).join(': '))
    }
  }, [messages])
}

function useQuestionOfUnreadReply({composer}: MessageThreadCubit): void {
  const {t} = useTexts()
  const page = usePage()
  const isQuestioned = useHolderState(composer, state => state.isQuestioned)
  useEffect(() => {
    if (!isQuestioned) return
    const question = {
      title: t('msg.unreadStaffReply.title'),
      message: t('msg.unreadStaffReply.body'),
      confirmLabel: t('Send'),
    }
    void showConfirmDialog(page, question).then(isConfirmed => composer.answer(isConfirmed))
  }, [isQuestioned, composer, page, t])
}

type Entry = ThreadMessage | OutgoingMessage

const isOutgoing = (entry: Entry | undefined): entry is OutgoingMessage => !!entry && 'drafts' in entry

interface MessagesProps {
  thread: MessageThreadCubit
  isTicket: boolean
  isClosed: boolean
}

function Messages({thread, isTicket, isClosed}: MessagesProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const userId = useSession().user?.id
  const tellFoot = useMarkRead(thread)
  const page = useHolderState(thread, state => state.thread)
  const conversation = useHolderState(thread, state => state.conversation)
  const outgoing = useHolderState(thread.composer, state => state.outgoing)
  const startedCount = useHolderState(thread.composer, state => state.startedCount)
  const isReady = useHolderState(thread, () => thread.has('thread'))
  const failure = useHolderState(thread, ({loads}) =>
    [loads.thread, conversation ? undefined : loads.conversation].find(load => load?.status === 'failure'),
  )
  const mayGoOn = useHolderState(
    thread,
    ({loads}) => loads.thread?.status !== 'loading' && loads['thread.more']?.status !== 'failure',
  )
  const messages = withoutRepeats(page.messages)
  const unsent = useUnsent(thread.composer, isClosed)
  const entries: readonly Entry[] = [...messages, ...outgoing, ...unsent].reverse()

  const othersReadAt = Math.max(
    ...(conversation?.read_states ?? [])
      .filter(({user}) => user?.id !== userId)
      .map(({last_read_at}) => instantOf(last_read_at)),
  )
  const myNewest = messages.findLast(({sender_user_id}) => sender_user_id === userId)
  const seen =
    !isTicket && myNewest && !myNewest.is_deleted && instantOf(myNewest.created_at) <= othersReadAt
      ? myNewest
      : undefined

  const insteadOfMessages = () => {
    if (failure) return <ErrorView error={failure.error} onRetry={() => thread.refresh()} />
    if (!isReady) return <SkeletonList count={8} itemHeight={56} />
    return <EmptyListView icon={chatCircleTextIcon} message={t('No messages yet')} />
  }
  return (
    <LongList
      isFromFoot
      onFoot={tellFoot}
      items={entries}
      keyOf={({id}) => id}
      row={(entry, before) =>
        isOutgoing(entry) ? (
          <OutgoingBubble message={entry} isSending={!unsent.includes(entry)} />
        ) : (
          <MessageRow
            thread={thread}
            message={entry}
            before={before as ThreadMessage | undefined}
            isTicket={isTicket}
            isSeen={entry === seen}
          />
        )
      }
      gap={space.small}
      rowHeight={72}
      purpose={`${startedCount}`}
      contentStyle={{width: '100%', maxWidth: contentWidth, marginHorizontal: 'auto', padding: space.large}}
      accent={colors.brand}
      waitText={t('Please Wait')}
      empty={insteadOfMessages()}
      {...(isReady &&
        failure && {
          header: <ErrorNotice error={failure.error} onRetry={() => thread.refresh()} />,
        })}
      footer={<OlderMessages thread={thread} />}
      onNearEnd={page.hasMore && mayGoOn ? () => thread.loadOlder() : undefined}
    />
  )
}

/** The text in the field. Where nobody may write any more, its writer can still read and copy it. */
function useUnsent(composer: MessageComposer, isClosed: boolean): readonly OutgoingMessage[] {
  const body = useHolderState(composer, ({text}) => (isClosed ? text.trim() : ''))
  const drafts = useHolderState(composer.attachments, state => (isClosed ? state.drafts : none))
  return body || drafts.length > 0 ? [{id: 'unsent', body, drafts, since: 0}] : none
}

const none: readonly never[] = []

/** A view of its own: the messages are not drawn again when somebody who reads back comes near the oldest of them. */
function OlderMessages({thread}: {thread: MessageThreadCubit}) {
  const load = useHolderState(thread, state => state.loads['thread.more'])
  if (load?.status !== 'failure') return <LoadMoreIndicator isLoading={load?.status === 'loading'} />
  return <ErrorNotice error={load.error} onRetry={() => thread.loadOlder()} />
}

interface MessageRowProps {
  thread: MessageThreadCubit
  message: ThreadMessage
  /** The message above this one. */
  before: ThreadMessage | undefined
  isTicket: boolean
  isSeen: boolean
}

function MessageRow({thread, message, before, isTicket, isSeen}: MessageRowProps) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const userId = useSession().user?.id
  const canDelete = useAsOfNow(now => canDeleteOwnMessage(message, userId, now))
  const line = systemLineText(message, texts)
  const remove = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('msg.message.deleteAction'),
      message: t('msg.message.deleteConfirm'),
      confirmLabel: t('Delete'),
      isDestructive: true,
    })
    if (isSure) await saveOnce('message-delete', message.id, () => thread.deleteMessage(message))
  }
  return (
    <>
      {startsNewChatDay(message, before) ? <MessageDayDivider time={message.created_at} /> : null}
      {line ? (
        <Text variant="caption" tone="muted" align="center">
          {line}
        </Text>
      ) : (
        <RowName name={message.body?.slice(0, 40)}>
          <MessageBubble
            message={message}
            isMine={message.sender_user_id === userId}
            showsSender={isTicket}
            isSeen={isSeen}
            onDelete={canDelete ? remove : undefined}
          />
        </RowName>
      )}
    </>
  )
}

/** Without a time that can be read, no new day begins. */
function startsNewChatDay({created_at}: ThreadMessage, before: ThreadMessage | undefined): boolean {
  const date = parseIsoDate(created_at)
  if (!date) return false
  if (!before) return true
  const earlier = parseIsoDate(before.created_at)
  return earlier !== undefined && formatIsoDate(date) !== formatIsoDate(earlier)
}

function MessageDayDivider({time}: {time: string}) {
  const texts = useTexts()
  const colors = useColors()
  const label = useAsOfNow(now => dayHeaderLabel(time, now, texts))
  return (
    <View style={{alignItems: 'center', paddingTop: space.tiny, paddingBottom: space.medium}}>
      <View
        style={{
          paddingHorizontal: space.medium,
          paddingVertical: space.hair,
          borderRadius: corners.round,
          backgroundColor: colors.track,
        }}
      >
        <Text variant="caption" tone="muted">
          {label}
        </Text>
      </View>
    </View>
  )
}
