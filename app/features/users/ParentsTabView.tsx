import {useState} from 'react'
import {Button} from '#/components/Button'
import {HolderList} from '#/components/HolderList'
import {PersonRow} from '#/components/PersonRow'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {staffDisplayName} from '#/features/users/records'
import {UserSearchBloc} from '#/features/users/UserSearchBloc'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {usersIcon} from '#/icons/usersIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useLoad} from '#/state/useHolder'

/** The accounts of the students' parents. */
export function ParentsTabView() {
  const {t} = useTexts()
  const parents = useHolder(UserSearchBloc)
  const [search, setSearch] = useState('')
  const mayAdd = hasPermission(useSession(), 'USER_INVITE')
  useLoad(() => parents.searchUsers({roles: ['PARENT'], search}), [search])
  useReturn(() => parents.reload('users'))
  const add = () =>
    service(Router).push('/supervisor/users/create', {
      initialRole: 'PARENT',
      allowedRoles: ['STUDENT', 'PARENT'],
    })
  return (
    <Screen
      title={t('Parents')}
      action={mayAdd && <Button icon={userPlusIcon} label={t('Add Parent')} onPress={add} />}
    >
      <SearchBar hint={t('Search parents...')} onSearch={setSearch} />
      <HolderList
        holder={parents}
        part="users"
        empty={{icon: usersIcon, message: t('No parents found')}}
        row={parent => (
          <PersonRow
            name={staffDisplayName(parent)}
            detail={parent.auth?.phone || parent.auth?.email}
            onPress={() => service(Router).push('/supervisor/users/detail', parent)}
          />
        )}
      />
    </Screen>
  )
}
