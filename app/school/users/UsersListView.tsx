import {type ReactElement, useState} from 'react'
import {View} from 'react-native'
import type {Role} from '#/api/types.generated'
import {Button} from '#/components/Button'
import {FilterPill} from '#/components/FilterPill'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {usePageInset} from '#/components/screenSize'
import {TabCount} from '#/components/TabCount'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {usersIcon} from '#/icons/usersIcon'
import {RolesBloc} from '#/school/users/RolesBloc'
import {staffDisplayName} from '#/school/users/records'
import {UserListTile} from '#/school/users/UserListTile'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'
import {useSame} from '#/state/useSame'

interface UsersListViewProps {
  title: TextKey
  /** The roles whose accounts are listed; of several, each can be listed alone. */
  roles: readonly Role[]
  searchHint: TextKey
  emptyText: TextKey
  addLabel: TextKey
  /** The roles that the form for a new account offers. */
  allowedRoles?: readonly Role[]
  initialRole?: Role
  /** Above the people, while all of them are listed. */
  header?: ReactElement
}

/** The accounts of some of the school's people. */
export function UsersListView({
  title,
  roles,
  searchHint,
  emptyText,
  addLabel,
  allowedRoles = roles,
  initialRole,
  header,
}: UsersListViewProps) {
  const texts = useTexts()
  const {t} = texts
  const people = useHolder(RolesBloc)
  const {total} = useHolderState(people, ({users}) => users)
  const [search, setSearch] = useState('')
  const [chosen, setChosen] = useState<Role>()
  // The school may have lost a role since it was chosen.
  const role = roles.find(one => one === chosen)
  const inset = usePageInset()
  const mayAdd = hasPermission(useSession(), 'USER_INVITE')
  const wanted = useSame({roles: role ? [role] : roles, search})
  useLoad(() => people.loadUsers(wanted), [wanted])
  const add = () => {
    const initialRoleForAdd = role && allowedRoles.includes(role) ? role : initialRole
    service(Router).push('/supervisor/users/create', {initialRole: initialRoleForAdd, allowedRoles})
  }
  const pill = (value: Role | undefined, label: string) => (
    <FilterPill key={label} label={label} isSelected={role === value} onPress={() => setChosen(value)} />
  )
  const isWhole = !role && !search
  const isLoaded = useHolderState(people, () => people.has('users'))
  const isEmpty = isWhole && isLoaded && total === 0
  const count = isLoaded ? t('{count} people', {count: total}) : undefined
  return (
    <Screen
      title={t(title)}
      subtitle={count}
      action={mayAdd && <Button icon={userPlusIcon} label={t(addLabel)} onPress={add} />}
    >
      <SearchBar
        hint={t(searchHint)}
        onSearch={setSearch}
        filters={
          roles.length > 1
            ? [pill(undefined, t('All')), ...roles.map(one => pill(one, userRoleLabel(one, texts)))]
            : null
        }
      />
      {isEmpty ? <View style={{padding: inset, paddingBottom: 0}}>{header}</View> : null}
      <HolderList
        holder={people}
        part="users"
        search={search}
        nameOf={user => staffDisplayName(user)}
        rowHeight={76}
        header={
          <>
            {isWhole ? header : null}
            <TabCount>{count}</TabCount>
          </>
        }
        empty={{icon: usersIcon, message: t(isWhole ? 'Nobody yet' : emptyText)}}
        row={user => (
          <UserListTile user={user} onPress={() => service(Router).push('/supervisor/users/detail', user)} />
        )}
      />
    </Screen>
  )
}
