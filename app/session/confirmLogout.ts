import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {SessionBloc} from '#/session/SessionBloc'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

export async function confirmLogout(page: PageScope): Promise<void> {
  const isConfirmed = await showConfirmDialog(page, {
    title: translate('profile.logout.confirmTitle'),
    message: translate('profile.logout.confirmMessage'),
    confirmLabel: translate('Logout'),
    isDestructive: true,
  })
  if (isConfirmed) await service(SessionBloc).logout()
}
