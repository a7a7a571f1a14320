import {type ReactNode, useRef} from 'react'
import {View} from 'react-native'
import {openMenu} from '#/components/floating/openMenu'
import {messageTimeLabel} from '#/components/format/relativeTime'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {Pressable} from '#/components/Pressable'
import {StatusChip} from '#/components/StatusChip'
import {useScreenSize} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {WrittenText} from '#/components/WrittenText'
import type {ThreadMessage} from '#/features/messaging/records'
import {checksIcon} from '#/icons/checksIcon'
import {dotsThreeVerticalIcon} from '#/icons/dotsThreeVerticalIcon'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {trashIcon} from '#/icons/trashIcon'
import {openLink} from '#/platform/links/openLink'
import {AttachmentsSection} from '#/school/files/AttachmentsSection'
import {attachmentItem} from '#/school/files/attachmentItem'
import {FileUrlCache} from '#/school/files/FileUrlCache'
import {fullNameOf} from '#/session/fullNameOf'
import {reportError} from '#/shell/crashReporting'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {runSingleFlight} from '#/state/runSingleFlight'
import {usePage} from '#/state/useHolder'

interface MessageBubbleProps {
  message: ThreadMessage
  isMine: boolean
  /** Whether the sender's name stands above a message of somebody else. */
  showsSender: boolean
  /** Somebody else has read it. */
  isSeen: boolean
  /** Left out when it is too late to delete the message. */
  onDelete?: (() => void) | undefined
}

/** A message, on its sender's side. */
export function MessageBubble({message, isMine, showsSender, isSeen, onDelete}: MessageBubbleProps) {
  const {t} = useTexts()
  const colors = useColors()
  const {body, attachments, attachment_file_id, is_deleted, created_at} = message
  const tone = isMine ? 'onFill' : 'muted'
  const bubble = (
    <BubbleFrame isMine={isMine} hasMenu={onDelete !== undefined}>
      {is_deleted ? (
        <Text variant="label" weight="regular" tone={tone}>
          {t('msg.message.deleted')}
        </Text>
      ) : (
        <>
          <MessageAttachments attachments={attachments} />
          {attachments.length === 0 && attachment_file_id ? (
            <SingleAttachment fileId={attachment_file_id} isMine={isMine} />
          ) : null}
          <MessageText text={body} isMine={isMine} />
        </>
      )}
      <Text size={11} tone={tone} align="end">
        {messageTimeLabel(created_at)}
      </Text>
    </BubbleFrame>
  )
  return (
    <>
      {showsSender && !isMine ? <Sender message={message} /> : null}
      {onDelete ? <WithMenu onDelete={onDelete}>{bubble}</WithMenu> : bubble}
      {isSeen ? (
        <View style={[beside.tiny, {alignSelf: 'flex-end', marginTop: space.tiny}]}>
          <Icon icon={checksIcon} size={16} color={colors.asText(colors.brand)} />
          <Text variant="caption" tone="muted">
            {t('msg.seen')}
          </Text>
        </View>
      ) : null}
    </>
  )
}

interface BubbleFrameProps {
  isMine: boolean
  hasMenu?: boolean
  children: ReactNode
}

/** Thousands of these stand in a thread: each view in them costs time while somebody scrolls. */
export function BubbleFrame({isMine, hasMenu = false, children}: BubbleFrameProps) {
  const colors = useColors()
  const isPhone = useScreenSize() === 'phone'
  // The menu beside it has taken its room already.
  const maxWidth = hasMenu ? '100%' : isPhone ? '78%' : 480
  return (
    <View
      style={{
        maxWidth,
        alignSelf: isMine ? 'flex-end' : 'flex-start',
        gap: space.tiny,
        paddingHorizontal: space.medium,
        paddingVertical: space.small,
        borderRadius: corners.large,
        ...(isMine
          ? {borderBottomEndRadius: 4, backgroundColor: colors.asFill(colors.brand)}
          : {
              borderBottomStartRadius: 4,
              borderWidth: 1,
              borderColor: colors.outline,
              backgroundColor: colors.surface,
            }),
      }}
    >
      {children}
    </View>
  )
}

export function MessageText({text, isMine}: {text: string | null; isMine: boolean}) {
  if (!text) return null
  return <WrittenText isArticle selectable tone={isMine ? 'onFill' : 'text'} text={text} />
}

function MessageAttachments({attachments}: Pick<ThreadMessage, 'attachments'>) {
  const items = [...attachments].sort((one, other) => one.sort_order - other.sort_order).map(attachmentItem)
  if (items.length === 0) return null
  // The pictures' room is kept, so that nothing moves once they are drawn.
  const size =
    items.length === 1
      ? {width: 160, minHeight: 160}
      : {width: 248, minHeight: Math.ceil(items.length / 2) * 128 - 8}
  return (
    <View style={{...size, maxWidth: '100%'}}>
      <AttachmentsSection attachments={items} />
    </View>
  )
}

/** Older messages have one file, of which only the id is known. */
function SingleAttachment({fileId, isMine}: {fileId: string; isMine: boolean}) {
  const {t} = useTexts()
  const colors = useColors()
  const color = isMine ? colors.onFill : colors.asText(colors.brand)
  const open = () =>
    runSingleFlight('open-file', fileId, async () => {
      const router = service(Router)
      const page = router.current
      try {
        const address = await service(FileUrlCache).inflight(fileId)
        if (router.current === page) await openLink(address)
      } catch (error) {
        reportError(error, 'SingleAttachment')
      }
    })
  return (
    <Pressable onPress={() => void open()} style={[beside.small, {minHeight: 44}]}>
      <Icon icon={paperclipIcon} size={20} color={color} />
      <Text color={color}>{t('Attachment')}</Text>
    </Pressable>
  )
}

/** Parents and staff write into one thread. */
function Sender({message: {sender, sender_is_staff, auto_kind}}: {message: ThreadMessage}) {
  const {t} = useTexts()
  const colors = useColors()
  const name = sender && (fullNameOf(sender) || sender.id)
  const badge = auto_kind
    ? {label: t('msg.badge.autoReply'), color: colors.mutedText}
    : sender_is_staff
      ? {label: t('ann.comments.staff'), color: colors.brand}
      : {label: t('msg.badge.parent'), color: colors.warning}
  return (
    <View style={[beside.small, {marginBottom: space.tiny}]}>
      {name ? (
        <>
          <InitialsAvatar name={name} radius={12} />
          <View style={{flexShrink: 1}}>
            <Text variant="label" weight="medium" numberOfLines={1}>
              {name}
            </Text>
          </View>
        </>
      ) : null}
      <StatusChip isDense {...badge} />
    </View>
  )
}

/** The menu of the user's own new message: by a long press, or by the button beside it. */
function WithMenu({onDelete, children}: {onDelete: () => void; children: ReactNode}) {
  const {t} = useTexts()
  const page = usePage()
  const place = useRef<View>(null)
  const open = () =>
    openMenu(
      page,
      place,
      [{icon: trashIcon, label: t('msg.message.deleteAction'), isDestructive: true, onPress: onDelete}],
      t('More options'),
    )
  return (
    <View
      style={{
        alignSelf: 'flex-end',
        flexDirection: 'row',
        alignItems: 'center',
        maxWidth: useScreenSize() === 'phone' ? '90%' : 524,
      }}
    >
      <View ref={place}>
        <IconButton icon={dotsThreeVerticalIcon} label={t('More options')} onPress={open} />
      </View>
      {/* A screen reader finds links and files in the message one by one. */}
      <Pressable
        role="none"
        accessible={false}
        tabIndex={-1}
        pressedStyle={{}}
        onLongPress={open}
        style={{flexShrink: 1}}
      >
        {children}
      </Pressable>
    </View>
  )
}
