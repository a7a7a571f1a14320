import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {SessionBloc} from '#/session/SessionBloc'
import {SessionCubit} from '#/session/SessionCubit'
import {userIdsOf} from '#/session/SessionState'
import {TrackedTrip} from '#/session/TrackedTrip'
import {hasUnsent} from '#/session/unsentShelf'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** Warns of typed text or a running trip that signing out would end; undefined without either. */
export function lossAtLogout(): string | undefined {
  const losses = [
    service(TrackedTrip).mayBeRunning && translate('profile.logout.hidesBus'),
    hasUnsent(userIdsOf(service(SessionCubit).state)) && translate('profile.logout.losesInput'),
  ]
  return losses.filter(Boolean).join(' ') || undefined
}

/** Signs out if the user still wants to. `onlyForLoss` asks nobody who would lose nothing. */
export async function confirmLogout(page: PageScope, {onlyForLoss = false} = {}): Promise<void> {
  const loss = lossAtLogout()
  const isConfirmed =
    (onlyForLoss && !loss) ||
    (await showConfirmDialog(page, {
      title: translate('profile.logout.confirmTitle'),
      message: loss ?? translate('profile.logout.confirmMessage'),
      confirmLabel: translate('Logout'),
      isDestructive: true,
    }))
  if (isConfirmed) await service(SessionBloc).logout()
}
