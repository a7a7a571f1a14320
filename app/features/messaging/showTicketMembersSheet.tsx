import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {RowName} from '#/components/rowName'
import {SearchSheet} from '#/components/SearchSheet'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {RecipientRow} from '#/features/messaging/RecipientRow'
import {RecipientsCubit} from '#/features/messaging/RecipientsCubit'
import {memberDisplayLabel, type Recipient, type TicketMember} from '#/features/messaging/records'
import type {TicketDetailCubit} from '#/features/messaging/TicketDetailCubit'
import {userMinusIcon} from '#/icons/userMinusIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'

/** Shows the staff on a ticket; others can be added, and some removed. */
export async function showTicketMembersSheet(page: PageScope, detail: TicketDetailCubit): Promise<void> {
  const wantsMore = await openSheet<boolean>(page, close => (
    <TicketMembersSheet page={page} detail={detail} onAdd={() => close(true)} />
  ))
  if (!wantsMore) return
  const person = await openSheet<Recipient>(page, close => <MemberAddSheet detail={detail} onPick={close} />)
  if (person) await saveOnce('ticket-change', detail.conversationId, () => detail.addMember(person.id))
}

interface TicketMembersSheetProps {
  page: PageScope
  detail: TicketDetailCubit
  onAdd: () => void
}

function TicketMembersSheet({page, detail, onAdd}: TicketMembersSheetProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const {conversation, saving} = useHolderState(detail)
  const confirmRemoveTicketMember = async (member: TicketMember, userId: string) => {
    const isSure = await showConfirmDialog(page, {
      title: t('Remove'),
      message: t('msg.member.removeConfirm', {name: memberDisplayLabel(member, texts)}),
      confirmLabel: t('Remove'),
      isDestructive: true,
    })
    if (isSure) await saveOnce('ticket-change', detail.conversationId, () => detail.removeMember(userId))
  }
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <Text role="heading" variant="title">
        {t('msg.members')}
      </Text>
      <SheetScroll isLast={false}>
        {conversation?.members.map((member, index) => {
          const {user, is_removable} = member
          const name = memberDisplayLabel(member, texts)
          return (
            <View key={user?.id ?? index} style={[beside.medium, {minHeight: 56}]}>
              <InitialsAvatar name={name} radius={20} />
              <Text grow>{name}</Text>
              {user && is_removable ? (
                <RowName name={name}>
                  <IconButton
                    icon={userMinusIcon}
                    label={t('Remove')}
                    color={colors.asText(colors.error)}
                    isDisabled={saving}
                    onPress={() => void confirmRemoveTicketMember(member, user.id)}
                  />
                </RowName>
              ) : null}
            </View>
          )
        })}
      </SheetScroll>
      <Button
        isWide
        look="tinted"
        icon={userPlusIcon}
        label={t('msg.member.add')}
        isDisabled={saving}
        onPress={onAdd}
      />
    </View>
  )
}

interface MemberAddSheetProps {
  detail: TicketDetailCubit
  onPick: (person: Recipient) => void
}

function MemberAddSheet({detail, onPick}: MemberAddSheetProps) {
  const {t} = useTexts()
  const colors = useColors()
  const recipients = useOwnHolder(() => new RecipientsCubit())
  const [search, setSearch] = useState('')
  useLoad(() => recipients.searchRecipients(search), [search])
  const members = useHolderState(detail, state => state.conversation?.members)
  const isMember = ({id}: Recipient) => members?.some(({user}) => user?.id === id) ?? false
  return (
    <SearchSheet title={t('msg.member.add')} hint={t('msg.searchPeople')} onSearch={setSearch}>
      <HolderList
        holder={recipients}
        part="recipients"
        search={search}
        isInSheet
        select={all => all.filter(person => !isMember(person))}
        nameOf={fullNameOf}
        empty="No items"
        row={person => (
          <RecipientRow person={person} onPress={() => onPick(person)}>
            <Icon icon={userPlusIcon} size={20} color={colors.asText(colors.mutedText)} />
          </RecipientRow>
        )}
      />
    </SearchSheet>
  )
}
