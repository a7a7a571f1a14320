import type {PermissionAction} from '#/api/types.generated'
import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {NavigationTile} from '#/components/NavigationTile'
import {SwitchRow} from '#/components/SwitchRow'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {pickPermissions} from '#/features/roles/pickPermissions'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import type {RoleInfo} from '#/school/roles/records'
import {RolesBloc} from '#/school/users/RolesBloc'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, usePage} from '#/state/useHolder'

/** Adds a role, or changes the given one. */
export const openRoleForm = (page: PageScope, role?: RoleInfo): Promise<unknown> =>
  openSheet(page, close => <RoleFormSheet role={role} onClose={close} />)

function RoleFormSheet({role, onClose}: {role: RoleInfo | undefined; onClose: () => void}) {
  const {t} = useTexts()
  const roles = useHolder(RolesBloc)
  const opened = {
    name: role?.name ?? '',
    description: role?.description ?? '',
    permissions: role?.permissions ?? [],
    is_school_wide: role?.is_school_wide ?? false,
  }
  const form = useForm(['role-save', role?.id], opened, {
    isNew: !role,
    ...useShownList(roles, 'roles'),
    describe: ({name, description, permissions}) => [
      name,
      description,
      t('{count} permissions', {count: permissions.length}),
    ],
  })
  const {is_school_wide, ...fields} = form.fields
  const {name, description, permissions} = fields
  const save = async () => {
    if (!name.trim()) return showFieldRequiredWarning(t('Role Name'))
    if (role) {
      const changes = changedFields(role, fields)
      if (changes) await roles.updateRole({id: role.id, ...changes}, role.permissions)
    } else {
      const texts = {name: name.trim(), description: description.trim() || undefined}
      await form.add(() => roles.createRole({...form.fields, ...texts}))
    }
    onClose()
  }
  const title = t(role ? 'Edit Role' : 'Create Role')
  return (
    <FormSheet form={form} title={title} onSave={save} onCancel={onClose}>
      <TextField
        label={t('Role Name')}
        isRequired
        value={name}
        onChange={name => form.change({name})}
        autoFocus={!role}
      />
      <TextField
        label={t('Description')}
        value={description}
        onChange={description => form.change({description})}
      />
      <SwitchRow
        title={t('School Wide')}
        value={is_school_wide}
        onChange={is_school_wide => form.change({is_school_wide})}
        isDisabled={role !== undefined}
      />
      <PermissionsField value={permissions} onChange={permissions => form.change({permissions})} />
    </FormSheet>
  )
}

interface PermissionsFieldProps {
  value: readonly PermissionAction[]
  onChange: (permissions: readonly PermissionAction[]) => void
}

function PermissionsField({value, onChange}: PermissionsFieldProps) {
  const {t} = useTexts()
  const page = usePage()
  const choose = async () => {
    const chosen = await pickPermissions(page, value)
    if (chosen) onChange(chosen as readonly PermissionAction[])
  }
  return (
    <NavigationTile
      icon={shieldCheckIcon}
      title={value.length > 0 ? t('{count} permissions', {count: value.length}) : t('Select Permissions')}
      isChosen={value.length > 0}
      onPress={choose}
    />
  )
}
