import {useState} from 'react'
import {View} from 'react-native'
import type {TicketStatus} from '#/api/types.generated'
import {Dot} from '#/components/Dot'
import {FilterPill} from '#/components/FilterPill'
import {HolderList} from '#/components/HolderList'
import {IconLine} from '#/components/IconLine'
import {SearchBar} from '#/components/SearchBar'
import {Text} from '#/components/Text'
import {TimeAgo} from '#/components/TimeAgo'
import {messagePages} from '#/features/messaging/messagingAccess'
import {ReadMessages} from '#/features/messaging/ReadMessages'
import {type ConversationSummary, isUnread, studentOfTicket} from '#/features/messaging/records'
import {TicketStatusChip} from '#/features/messaging/TicketStatusChip'
import {TicketsCubit} from '#/features/messaging/TicketsCubit'
import {UnreadCard} from '#/features/messaging/UnreadCard'
import {UnsentMark} from '#/features/messaging/UnsentMark'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {chatsCircleIcon} from '#/icons/chatsCircleIcon'
import {studentIcon} from '#/icons/studentIcon'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

interface TicketStatusGroup {
  readonly label: TextKey
  /** Every status without it. */
  readonly statuses?: readonly TicketStatus[]
}

const open: TicketStatusGroup = {label: 'msg.status.group.open', statuses: ['OPEN', 'IN_PROGRESS']}
const groups: readonly TicketStatusGroup[] = [
  {label: 'All'},
  open,
  {label: 'msg.status.group.done', statuses: ['SOLVED', 'CLOSED']},
]

/** The parents' tickets, with those still to be answered. */
export function TicketsListScreen() {
  const {t} = useTexts()
  const tickets = useHolder(TicketsCubit)
  const [group, setGroup] = useState(open)
  const [search, setSearch] = useState('')
  useLoad(() => tickets.loadTickets({statuses: group.statuses, search}), [group, search])
  return (
    <View style={{flex: 1}}>
      <SearchBar
        hint={t('msg.searchHint')}
        onSearch={setSearch}
        filters={groups.map(one => (
          <FilterPill
            key={one.label}
            label={t(one.label)}
            isSelected={one === group}
            onPress={() => setGroup(one)}
          />
        ))}
      />
      <HolderList
        holder={tickets}
        part="tickets"
        search={search}
        rowHeight={104}
        nameOf={({title}) => title || t('msg.ticket')}
        empty={{icon: chatsCircleIcon, message: t('msg.tickets.empty')}}
        row={ticket => <TicketListCard ticket={ticket} />}
      />
    </View>
  )
}

function TicketListCard({ticket}: {ticket: ConversationSummary}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const session = useSession()
  const mark = useHolderState(service(ReadMessages), ({marks}) => marks.get(ticket.id))
  const isNew = isUnread(ticket, session.user?.id, mark)
  const {title, subject, last_message, status} = ticket
  const studentName = studentOfTicket(ticket)
  return (
    <UnreadCard
      isUnread={isNew}
      onPress={() => void service(Router).push(messagePages(session).ticket, {ticketId: ticket.id})}
    >
      <View style={stacked.tiny}>
        <View style={[wrapped.small, {justifyContent: 'space-between'}]}>
          <TicketStatusChip status={status} />
          <View style={beside.tight}>
            {last_message ? (
              <TimeAgo time={last_message.created_at} tone={isNew ? 'accent' : 'muted'} />
            ) : null}
            {isNew ? <Dot color={colors.brand} /> : null}
          </View>
        </View>
        <Text weight={isNew ? 'bold' : 'medium'}>{title || t('msg.ticket')}</Text>
        {studentName ? (
          <IconLine
            variant="label"
            tone="text"
            icon={studentIcon}
            text={t('msg.ticket.studentLabel', {name: studentName})}
          />
        ) : null}
        {subject?.name ? (
          <IconLine
            variant="label"
            tone="text"
            icon={bookOpenIcon}
            text={t('msg.ticket.subjectLabel', {name: subject.name})}
          />
        ) : null}
        {last_message?.body ? (
          <Text variant="label" weight="regular" tone="muted" numberOfLines={2}>
            {last_message.body}
          </Text>
        ) : null}
        <UnsentMark conversationId={ticket.id} />
      </View>
    </UnreadCard>
  )
}
