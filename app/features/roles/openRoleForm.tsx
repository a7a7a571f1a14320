import {useState} from 'react'
import type {PermissionAction} from '#/api/types.generated'
import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {useKeptField} from '#/components/FormSubmit'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {NavigationTile} from '#/components/NavigationTile'
import {SwitchRow} from '#/components/SwitchRow'
import {TextField} from '#/components/TextField'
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
  const [name, setName] = useState(role?.name ?? '')
  const [description, setDescription] = useState(role?.description ?? '')
  const [permissions, setPermissions] = useState<readonly PermissionAction[]>(role?.permissions ?? [])
  const [isSchoolWide, setIsSchoolWide] = useState(role?.is_school_wide ?? false)
  const save = async () => {
    if (!name.trim()) return showFieldRequiredWarning(t('Role Name'))
    if (role) {
      const changes = changedFields(role, {name, description, permissions})
      if (changes) await roles.updateRole({id: role.id, ...changes}, role.permissions)
    } else {
      const described = description.trim() || undefined
      await roles.createRole({
        name: name.trim(),
        description: described,
        permissions,
        is_school_wide: isSchoolWide,
      })
    }
    onClose()
  }
  const title = t(role ? 'Edit Role' : 'Create Role')
  return (
    <FormSheet
      title={title}
      saveLabel={t('Save')}
      flight={['role-save', role?.id]}
      onSave={save}
      onCancel={onClose}
    >
      <TextField label={t('Role Name')} isRequired value={name} onChange={setName} autoFocus={!role} />
      <TextField label={t('Description')} value={description} onChange={setDescription} />
      <SwitchRow
        title={t('School Wide')}
        value={isSchoolWide}
        onChange={setIsSchoolWide}
        isDisabled={role !== undefined}
      />
      <PermissionsField value={permissions} onChange={setPermissions} />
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
  const noteChange = useKeptField(t('Select Permissions'), value, onChange)
  const choose = async () => {
    const chosen = await pickPermissions(page, value)
    if (!chosen) return
    noteChange()
    onChange(chosen as readonly PermissionAction[])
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
