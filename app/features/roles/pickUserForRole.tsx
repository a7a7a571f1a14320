import {useState} from 'react'
import type {Role} from '#/api/types.generated'
import {FilterPill} from '#/components/FilterPill'
import {openSheet} from '#/components/floating/openSheet'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {PillRow} from '#/components/PillRow'
import {usersIcon} from '#/icons/usersIcon'
import {type RoleInfo, roleName} from '#/school/roles/records'
import {PeopleSearchSheet} from '#/school/users/PeopleSearchSheet'
import type {SchoolUserRecord} from '#/school/users/records'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

/** Lets the user find a person for a role; undefined when the sheet is left. */
export const pickUserForRole = (page: PageScope, role: RoleInfo): Promise<SchoolUserRecord | undefined> =>
  openSheet<SchoolUserRecord>(page, close => <AssignRolePicker role={role} onSelected={close} />)

const offered: readonly Role[] = ['SUPERVISOR', 'TEACHER', 'PARENT', 'STUDENT']

interface AssignRolePickerProps {
  role: RoleInfo
  onSelected: (user: SchoolUserRecord) => void
}

function AssignRolePicker({role, onSelected}: AssignRolePickerProps) {
  const texts = useTexts()
  const [roleFilter, setRoleFilter] = useState(offered[0]!)
  return (
    <PeopleSearchSheet
      title={`${texts.t('Assign Role')} — ${roleName(role, texts)}`}
      hint={texts.t('Search users...')}
      roles={[roleFilter]}
      emptyIcon={usersIcon}
      detailOf={({auth}) => auth?.email || auth?.phone}
      onPick={onSelected}
      filters={
        <PillRow>
          {offered.map(one => (
            <FilterPill
              key={one}
              label={userRoleLabel(one, texts)}
              isSelected={one === roleFilter}
              onPress={() => setRoleFilter(one)}
            />
          ))}
        </PillRow>
      }
    />
  )
}
