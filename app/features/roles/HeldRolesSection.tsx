import {EntryCard} from '#/components/EntryCard'
import {ErrorNotice} from '#/components/ErrorNotice'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {listText} from '#/components/format/listText'
import {SectionHeader} from '#/components/SectionHeader'
import {saveOnce} from '#/components/saveOnce'
import {groupPermissionsByCategory, permissionCategoryLabel} from '#/features/roles/permissionCatalogue'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {isUsualRole, roleName, type UserRoleInfo} from '#/school/roles/records'
import {RolesBloc} from '#/school/users/RolesBloc'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** A person's roles. Those that were given can be taken back. */
export function HeldRolesSection({user}: {user: SchoolUserRecord}) {
  const texts = useTexts()
  const {t, word} = texts
  const page = usePage()
  const roles = useHolder(RolesBloc)
  const {held} = useHolderState(roles)
  const {status, error, reload} = useLoads(roles, 'held')
  useLoad(() => roles.loadHeldRoles(user.id), [user.id])
  useReturn(() => roles.reload('held'))
  if (held.length === 0 && status !== 'failure') return null

  const nameOf = ({role}: UserRoleInfo) => (role ? word(role.name) : '—')
  /** A user who loses the last role gets the usual one back, which often allows more. */
  const describeLoss = async ({role}: UserRoleInfo) => {
    const name = staffDisplayName(user)
    const usual = held.length === 1 ? await roles.findUsualRole(user.role) : undefined
    const opened = usual?.permissions.filter(key => !role?.permissions.includes(key)) ?? []
    if (!usual || opened.length === 0) return t('roles.taken', {name})
    const areas = groupPermissionsByCategory(opened).map(({category}) =>
      permissionCategoryLabel(category, texts),
    )
    return t('roles.comesBack', {name, role: roleName(usual, texts), areas: listText(areas, texts)})
  }
  const take = async (given: UserRoleInfo) => {
    const isSure = await showConfirmDialog(page, {
      title: t('roles.take'),
      subject: nameOf(given),
      message: await describeLoss(given),
      isDestructive: true,
    })
    if (isSure) await roles.takeRole(given.id)
  }
  return (
    <SectionHeader title={t('roles.held')}>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {held.map(one => (
        <EntryCard
          key={one.id}
          icon={shieldCheckIcon}
          title={nameOf(one)}
          removeLabel={t('roles.take')}
          onRemove={
            user.is_school_owner || isUsualRole(one, user.role)
              ? undefined
              : () => saveOnce('role-take', one.id, () => take(one))
          }
        />
      ))}
    </SectionHeader>
  )
}
