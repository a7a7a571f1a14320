import {EntryCard} from '#/components/EntryCard'
import {ErrorNotice} from '#/components/ErrorNotice'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {SectionHeader} from '#/components/SectionHeader'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {isUsualRole, type UserRoleInfo} from '#/school/roles/records'
import {RolesBloc} from '#/school/users/RolesBloc'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** The roles that somebody has. Those that were given can be taken back. */
export function HeldRolesSection({user}: {user: SchoolUserRecord}) {
  const {t, word} = useTexts()
  const page = usePage()
  const roles = useHolder(RolesBloc)
  const {held} = useHolderState(roles)
  const {status, error, reload} = useLoads(roles, 'held')
  useLoad(() => roles.loadHeldRoles(user.id), [user.id])
  useReturn(() => roles.reload('held'))
  if (held.length === 0 && status !== 'failure') return null

  const nameOf = ({role}: UserRoleInfo) => (role ? word(role.name) : '—')
  const take = async (given: UserRoleInfo) => {
    const isSure = await showConfirmDialog(page, {
      title: t('roles.take'),
      subject: nameOf(given),
      message: t('roles.taken', {name: staffDisplayName(user)}),
      isDestructive: true,
    })
    if (isSure) void roles.takeRole(given.id)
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
          onRemove={user.is_school_owner || isUsualRole(one, user.role) ? undefined : () => take(one)}
        />
      ))}
    </SectionHeader>
  )
}
