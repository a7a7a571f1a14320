import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {SessionBloc} from '#/session/SessionBloc'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** Deletes the account once its owner has agreed. The sign-in page then says that it is gone. */
export async function confirmAccountDeletion(page: PageScope): Promise<void> {
  const isConfirmed = await showConfirmDialog(page, {
    title: translate('Delete account?'),
    message: translate('account.delete.confirmMessage'),
    confirmLabel: translate('Delete'),
    isDestructive: true,
  })
  if (!isConfirmed) return
  try {
    await service(SessionBloc).deleteAccount()
  } catch (error) {
    showAppSnackbar(userFacingErrorText(error), 'error')
  }
}
