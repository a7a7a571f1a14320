import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {SessionBloc} from '#/session/SessionBloc'
import {SessionCubit} from '#/session/SessionCubit'
import {userIdsOf} from '#/session/SessionState'
import {hasUnsent} from '#/session/unsentShelf'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** What else signing out does, where the user would lose something that they typed; undefined otherwise. */
export const lossAtLogout = (): string | undefined =>
  hasUnsent(userIdsOf(service(SessionCubit).state)) ? translate('profile.logout.losesInput') : undefined

/** Signs out if the user still wants to. `onlyForInput` asks nobody who would lose nothing. */
export async function confirmLogout(page: PageScope, {onlyForInput = false} = {}): Promise<void> {
  const loss = lossAtLogout()
  const isConfirmed =
    (onlyForInput && !loss) ||
    (await showConfirmDialog(page, {
      title: translate('profile.logout.confirmTitle'),
      message: loss ?? translate('profile.logout.confirmMessage'),
      confirmLabel: translate('Logout'),
      isDestructive: true,
    }))
  if (isConfirmed) await service(SessionBloc).logout()
}
