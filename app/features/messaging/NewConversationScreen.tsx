import {useState} from 'react'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {saveOnce} from '#/components/saveOnce'
import {messagePages} from '#/features/messaging/messagingAccess'
import {RecipientRow} from '#/features/messaging/RecipientRow'
import {RecipientsCubit} from '#/features/messaging/RecipientsCubit'
import type {Recipient} from '#/features/messaging/records'
import {chatCircleTextIcon} from '#/icons/chatCircleTextIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {invitableStaffRoles} from '#/session/permissions'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {useIsShown} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** Lets the user choose people to write to. An earlier conversation with them opens again. */
export function NewConversationScreen() {
  const {t} = useTexts()
  const colors = useColors()
  const session = useSession()
  const recipients = useHolder(RecipientsCubit)
  const leave = useLeavePage()
  const [search, setSearch] = useState('')
  useLoad(() => recipients.searchRecipients(search), [search])
  const addStaff = isGeneralSupervisorSession(session) && {
    actionLabel: t('Add Staff'),
    onAction: () => void service(Router).push('/supervisor/users/create', invitableStaffRoles(session)),
  }
  const isShown = useIsShown()
  const isStarting = useHolderState(recipients, state => state.saving)
  useLoadingOverlay(isStarting && isShown)
  const start = ({id}: Recipient) =>
    saveOnce('conversation-start', undefined, async () => {
      const conversation = await recipients.startConversation(id)
      leave(() => service(Router).replace(messagePages(session).chat, conversation))
    })
  return (
    <Screen title={t('New Conversation')}>
      <SearchBar hint={t('msg.searchPeople')} onSearch={setSearch} />
      <HolderList
        holder={recipients}
        part="recipients"
        search={search}
        select={all => all.filter(({id}) => id !== session.user?.id)}
        nameOf={fullNameOf}
        empty={search.trim() ? 'No items' : {message: t('Nobody yet'), ...addStaff}}
        row={person => (
          <RecipientRow person={person} onPress={() => void start(person)}>
            <Icon icon={chatCircleTextIcon} color={colors.asText(colors.mutedText)} />
          </RecipientRow>
        )}
      />
    </Screen>
  )
}
