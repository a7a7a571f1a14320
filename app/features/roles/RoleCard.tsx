import {View} from 'react-native'
import {Button} from '#/components/Button'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {IconTile} from '#/components/IconTile'
import {Pressable} from '#/components/Pressable'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {openRoleForm} from '#/features/roles/openRoleForm'
import {pickUserForRole} from '#/features/roles/pickUserForRole'
import {showRoleDetails} from '#/features/roles/showRoleDetails'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {trashIcon} from '#/icons/trashIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {opensEverything, type RoleInfo, roleName, scopeRoleName} from '#/school/roles/records'
import {RolesBloc} from '#/school/users/RolesBloc'
import {staffDisplayName} from '#/school/users/records'
import {hasPermission, permissionCodesIn} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

/** One role; a tap shows its permissions. */
export function RoleCard({role}: {role: RoleInfo}) {
  const texts = useTexts()
  const mayGive = permissionCodesIn(useSession(), ['ROLE_MANAGE', 'USER_ROLE_ASSIGN'])
  const colors = useColors()
  const page = usePage()
  return (
    <SurfaceCard padding={0}>
      <Pressable
        onPress={() => showRoleDetails(page, role)}
        style={{gap: space.small, padding: space.large, borderRadius: corners.large}}
      >
        <View style={beside.medium}>
          <IconTile icon={shieldCheckIcon} />
          <View style={{flex: 1}}>
            <Text weight="medium">{roleName(role, texts)}</Text>
            {role.description ? (
              <Text variant="caption" tone="muted" numberOfLines={2}>
                {role.description}
              </Text>
            ) : null}
          </View>
        </View>
        <View style={wrapped.small}>
          <StatusChip
            isDense
            label={texts.t('{count} permissions', {count: role.permissions.length})}
            color={colors.brand}
          />
          {role.is_system ? <StatusChip isDense label={texts.t('System')} color={colors.warning} /> : null}
          {role.is_school_wide ? (
            <StatusChip isDense label={texts.t('School Wide')} color={colors.info} />
          ) : null}
        </View>
      </Pressable>
      {mayGive && role.name !== scopeRoleName ? <Actions role={role} /> : null}
    </SurfaceCard>
  )
}

function Actions({role}: {role: RoleInfo}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const roles = useHolder(RolesBloc)
  const mayChange = hasPermission(useSession(), 'ROLE_MANAGE') && !role.is_system
  const assign = async () => {
    const user = await pickUserForRole(page, role)
    if (!user) return
    const names = {name: staffDisplayName(user), role: roleName(role, texts)}
    const isLimiting = user.role.endsWith('SUPERVISOR') && !user.is_school_owner && !role.is_system
    const message = opensEverything(role) ? t('user.head.may') : isLimiting && t('roles.askOnly', names)
    const isSure = await showConfirmDialog(page, {
      title: t('roles.ask', names),
      ...(message && {message}),
      confirmLabel: t('Assign Role'),
    })
    if (!isSure) return
    await saveOnce('role-assign', role.id, async () => {
      await roles.assignRole(user.id, role.id)
      showAppSnackbar(t('roles.given', names), 'success')
    })
  }
  const remove = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('Delete Role'),
      subject: role.name,
      message: [
        t('Are you sure you want to delete this role? Users assigned to it will lose these permissions.'),
        t('roles.usualAgain'),
      ].join('\n'),
      isDestructive: true,
    })
    if (isSure) await saveOnce('role-delete', role.id, () => roles.deleteRole(role.id))
  }
  return (
    <View
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        justifyContent: 'flex-end',
        paddingHorizontal: space.tiny,
        borderTopWidth: 1,
        borderColor: colors.outline,
      }}
    >
      <Button look="plain" icon={userPlusIcon} label={t('Assign Role')} onPress={assign} />
      {mayChange ? (
        <>
          <Button
            look="plain"
            icon={pencilSimpleIcon}
            label={t('Edit')}
            onPress={() => openRoleForm(page, role)}
          />
          <Button look="plain" isDestructive icon={trashIcon} label={t('Delete')} onPress={remove} />
        </>
      ) : null}
    </View>
  )
}
