import {type ReactNode, useState} from 'react'
import type {Role} from '#/api/types.generated'
import {HolderList} from '#/components/HolderList'
import {Icon, type IconShape} from '#/components/Icon'
import {PersonRow} from '#/components/PersonRow'
import {SearchSheet} from '#/components/SearchSheet'
import {StatusChip} from '#/components/StatusChip'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {UserSearchBloc} from '#/school/users/UserSearchBloc'
import {accountLook} from '#/school/users/userLook'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useLoad, useOwnHolder} from '#/state/useHolder'
import {useSame} from '#/state/useSame'

interface PeopleSearchSheetProps {
  title: string
  hint: string
  roles: readonly Role[]
  emptyIcon: IconShape
  /** The line under each name. */
  detailOf: (user: SchoolUserRecord) => string | null | undefined
  onPick: (user: SchoolUserRecord) => void
  /** Between the search and its results. */
  filters?: ReactNode
}

/** Lets the user pick somebody of the school. */
export function PeopleSearchSheet({
  title,
  hint,
  roles,
  emptyIcon,
  detailOf,
  onPick,
  filters,
}: PeopleSearchSheetProps) {
  const {t} = useTexts()
  const colors = useColors()
  const people = useOwnHolder(() => new UserSearchBloc())
  const [search, setSearch] = useState('')
  const wanted = useSame({roles, search})
  useLoad(() => people.searchUsers(wanted), [wanted])
  return (
    <SearchSheet title={title} hint={hint} onSearch={setSearch} filters={filters}>
      <HolderList
        holder={people}
        part="users"
        search={search}
        isInSheet
        empty={{icon: emptyIcon, message: t('No results')}}
        row={user => (
          <PersonRow
            name={staffDisplayName(user)}
            detail={detailOf(user)}
            chip={<Standing user={user} />}
            onPress={() => onPick(user)}
          >
            <Icon icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} directional />
          </PersonRow>
        )}
      />
    </SearchSheet>
  )
}

/** Suspended and rejected people are found, too, with this chip. */
function Standing({user}: {user: SchoolUserRecord}) {
  const {label, color} = accountLook(user, useTexts(), useColors())
  const isInUse = user.status === 'ACTIVE' && !user.auth?.deactivated_at
  return isInUse ? null : <StatusChip isDense label={label} color={color} />
}
