import {useState} from 'react'
import {Button} from '#/components/Button'
import {BelowTabs, PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {ConversationsListScreen} from '#/features/messaging/ConversationsListScreen'
import {MessageComposers} from '#/features/messaging/MessageComposers'
import {canCreateTicket, messagePages} from '#/features/messaging/messagingAccess'
import {TicketsListScreen} from '#/features/messaging/TicketsListScreen'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {plusIcon} from '#/icons/plusIcon'
import {Pager} from '#/platform/pager'
import {useBadgeCount} from '#/school/notifications/useBadgeCount'
import {hasPermission, isDriverSession} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {useIsShown} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useLoad} from '#/state/useHolder'

/** The tickets, and beside them the staff's conversations. Drivers have only the latter. */
export function MessagesHubScreen() {
  const {t, direction} = useTexts()
  const session = useSession()
  const [shown, setShown] = useState(0)
  const isShown = useIsShown()
  useLoad(() => service(MessageComposers).findUnsent(), [isShown])
  const newConversation = hasPermission(session, 'MESSAGE_SEND') ? <NewConversationButton /> : null
  if (isDriverSession(session)) {
    return (
      <Screen title={t('Messages')} action={newConversation}>
        <ConversationsListScreen />
      </Screen>
    )
  }
  const newTicket = canCreateTicket(session) ? <NewTicketButton /> : null
  return (
    <Screen title={t('Messages')} action={shown === 0 ? newTicket : newConversation}>
      <MessagesTabBar shown={shown} onChange={setShown} />
      <BelowTabs value>
        <Pager
          label={t(shown === 0 ? 'msg.tab.tickets' : 'msg.tab.direct')}
          index={shown}
          onChange={setShown}
          direction={direction}
          pages={[<TicketsListScreen key="tickets" />, <ConversationsListScreen key="direct" />]}
        />
      </BelowTabs>
    </Screen>
  )
}

/** Shows the number of unread messages beside each tab. */
function MessagesTabBar({shown, onChange}: {shown: number; onChange: (tab: number) => void}) {
  const {t} = useTexts()
  const tickets = useBadgeCount('messages_unread_tickets')
  const direct = useBadgeCount('messages_unread_staff')
  return (
    <PageHead>
      <SegmentedChoice
        keepSegmented
        label={t('Messages')}
        options={[
          {value: 0, label: t('msg.tab.tickets'), count: tickets},
          {value: 1, label: t('msg.tab.direct'), count: direct},
        ]}
        value={shown}
        onChange={onChange}
      />
    </PageHead>
  )
}

function NewConversationButton() {
  const {t} = useTexts()
  const {newConversation} = messagePages(useSession())
  return (
    <Button
      icon={pencilSimpleIcon}
      label={t('New Conversation')}
      onPress={() => void service(Router).push(newConversation)}
    />
  )
}

function NewTicketButton() {
  const {t} = useTexts()
  const {newTicket, ticket} = messagePages(useSession())
  const openNewTicketForm = async () => {
    const router = service(Router)
    const ticketId = await router.push(newTicket)
    if (ticketId) void router.push(ticket, {ticketId})
  }
  return <Button icon={plusIcon} label={t('msg.newTicket')} onPress={() => void openNewTicketForm()} />
}
