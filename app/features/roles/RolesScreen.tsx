import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {openRoleForm} from '#/features/roles/openRoleForm'
import {RoleCard} from '#/features/roles/RoleCard'
import {plusIcon} from '#/icons/plusIcon'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {roleName} from '#/school/roles/records'
import {RolesBloc} from '#/school/users/RolesBloc'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useLoad, usePage} from '#/state/useHolder'

/** The school's roles: named sets of permissions. */
export function RolesScreen() {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const roles = useHolder(RolesBloc)
  const mayManage = hasPermission(useSession(), 'ROLE_MANAGE')
  useFeedback(roles)
  useLoad(() => roles.loadRoles())
  return (
    <Screen
      title={t('Roles & Permissions')}
      action={
        mayManage && <Button icon={plusIcon} label={t('Create Role')} onPress={() => openRoleForm(page)} />
      }
    >
      <HolderList
        holder={roles}
        part="roles"
        rowHeight={120}
        gap={space.medium}
        empty={{icon: shieldCheckIcon, message: t('No roles found')}}
        nameOf={role => roleName(role, texts)}
        row={role => <RoleCard role={role} />}
      />
    </Screen>
  )
}
