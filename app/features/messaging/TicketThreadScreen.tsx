import {useRef} from 'react'
import {View} from 'react-native'
import type {TicketStatus} from '#/api/types.generated'
import {openMenu} from '#/components/floating/openMenu'
import {formatDayAndMonthName, formatHourMinute, formatIsoDate, parseIsoDate} from '#/components/format/dates'
import {isolatedName} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import {useAsOfNow} from '#/components/format/useNow'
import {Icon, type IconShape} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {PageFoot} from '#/components/PageFoot'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {saveOnce} from '#/components/saveOnce'
import {contentWidth} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {MessageThread} from '#/features/messaging/MessageThread'
import {type ConversationSummary, studentOfTicket} from '#/features/messaging/records'
import {showTicketMembersSheet} from '#/features/messaging/showTicketMembersSheet'
import {TicketDetailCubit} from '#/features/messaging/TicketDetailCubit'
import {TicketStatusChip} from '#/features/messaging/TicketStatusChip'
import {arrowCounterClockwiseIcon} from '#/icons/arrowCounterClockwiseIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {checksIcon} from '#/icons/checksIcon'
import {lockSimpleIcon} from '#/icons/lockSimpleIcon'
import {playIcon} from '#/icons/playIcon'
import {slidersHorizontalIcon} from '#/icons/slidersHorizontalIcon'
import {usersIcon} from '#/icons/usersIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {isSupervisorInContext} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** The messages between parents and staff about one student, with the ticket's status. */
export function TicketThreadScreen({extra: {ticketId}}: ScreenProps<{readonly ticketId: string}>) {
  const {t} = useTexts()
  const detail = useHolder(TicketDetailCubit, () => new TicketDetailCubit(ticketId))
  const ticket = useHolderState(detail, state => state.conversation)
  const isInCharge = isSupervisorInContext(useSession())
  const about = ticket && [studentOfTicket(ticket), ticket.subject?.name]
  return (
    <Screen
      title={ticket?.title || t('msg.ticket')}
      tabTitle={t('msg.ticket')}
      subtitle={about?.filter(Boolean).join(' · ') || undefined}
      actions={ticket && isInCharge ? <TicketActions detail={detail} ticket={ticket} /> : null}
    >
      {ticket ? <TicketStatusBar ticket={ticket} /> : null}
      <MessageThread
        isTicket
        thread={detail}
        foot={ticket ? <TicketSeenByLine ticket={ticket} /> : null}
        closedNote={ticket?.status === 'CLOSED' ? <TicketClosedNote /> : undefined}
      />
    </Screen>
  )
}

interface StatusChange {
  readonly to: TicketStatus
  readonly icon: IconShape
  readonly label: TextKey
}

const solve: StatusChange = {to: 'SOLVED', icon: checkCircleIcon, label: 'msg.action.markSolved'}
const close: StatusChange = {to: 'CLOSED', icon: lockSimpleIcon, label: 'msg.action.close'}
const reopen: StatusChange = {to: 'OPEN', icon: arrowCounterClockwiseIcon, label: 'msg.action.reopen'}
const start: StatusChange = {to: 'IN_PROGRESS', icon: playIcon, label: 'msg.action.startProgress'}

const changesFrom: {readonly [status: string]: readonly StatusChange[] | undefined} = {
  OPEN: [start, solve, close],
  IN_PROGRESS: [solve, close],
  SOLVED: [reopen, close],
}

/** For those in charge: the ticket's people and its status. One change is made at a time. */
function TicketActions({detail, ticket}: {detail: TicketDetailCubit; ticket: ConversationSummary}) {
  const {t} = useTexts()
  const page = usePage()
  const place = useRef<View>(null)
  const isBusy = useHolderState(detail, state => state.saving)
  const changes = changesFrom[ticket.status] ?? [reopen]
  const items = changes.map(({to, icon, label}) => ({
    icon,
    label: t(label),
    onPress: () => void saveOnce('ticket-change', ticket.id, () => detail.setStatus(to)),
  }))
  return (
    <>
      <IconButton
        icon={usersIcon}
        label={t('msg.members')}
        isDisabled={isBusy}
        onPress={() => void showTicketMembersSheet(page, detail)}
      />
      {isBusy ? (
        <View style={{width: 44, alignItems: 'center', justifyContent: 'center'}}>
          <Spinner size={20} />
        </View>
      ) : (
        <View ref={place}>
          <IconButton
            icon={slidersHorizontalIcon}
            label={t('msg.status.change')}
            onPress={() => openMenu(page, place, items, t('msg.status.change'))}
          />
        </View>
      )}
    </>
  )
}

function TicketStatusBar({ticket: {status}}: {ticket: ConversationSummary}) {
  const colors = useColors()
  return (
    <View
      style={{
        alignItems: 'center',
        paddingVertical: space.tight,
        borderBottomWidth: 1,
        borderColor: colors.outline,
        backgroundColor: colors.surface,
      }}
    >
      <TicketStatusChip status={status} />
    </View>
  )
}

/** The people who have seen the ticket, with the time, or for another day than today the date. */
function TicketSeenByLine({ticket}: {ticket: ConversationSummary}) {
  const texts = useTexts()
  const {t, language} = texts
  const today = useAsOfNow(now => formatIsoDate(new Date(now)))
  const colors = useColors()
  const userId = useSession().user?.id
  const names = ticket.read_states.flatMap(({user, last_read_at}) => {
    if (!last_read_at || user?.id === userId) return []
    const date = parseIsoDate(last_read_at)
    const name = isolatedName((user && fullNameOf(user)) || t('msg.seen'))
    if (!date) return name
    const isToday = formatIsoDate(date) === today
    return `${name} (${isToday ? formatHourMinute(date) : formatDayAndMonthName(date, language)})`
  })
  if (names.length === 0) return null
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.tight,
        alignSelf: 'center',
        width: '100%',
        maxWidth: contentWidth,
        paddingHorizontal: space.large,
        paddingBottom: space.small,
      }}
    >
      <Icon icon={checksIcon} size={16} color={colors.asText(colors.brand)} />
      <Text variant="caption" tone="muted" numberOfLines={2} grow>
        {t('msg.seenBy', {names: listText(names, texts)})}
      </Text>
    </View>
  )
}

function TicketClosedNote() {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <PageFoot>
      <View style={[beside.medium, {minHeight: 44}]}>
        <Icon icon={lockSimpleIcon} color={colors.asText(colors.mutedText)} />
        <Text tone="muted" grow>
          {t('msg.ticket.closedNote')}
        </Text>
      </View>
    </PageFoot>
  )
}
