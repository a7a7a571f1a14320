import {useEffect, useState} from 'react'
import {type SnackbarType, showAppSnackbar} from '#/components/floating/snackbar'
import {SessionCubit} from '#/session/SessionCubit'
import type {SignOutReason} from '#/session/SessionState'
import {useIsShown} from '#/shell/router/shown'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {translate} from '#/shell/texts/translate'
import {useHolderState} from '#/state/useHolder'

export type AccountEnd = 'ACCOUNT_DEACTIVATED' | 'ACCOUNT_DELETED'

const messages: {readonly [reason in Exclude<SignOutReason, AccountEnd>]: readonly [TextKey, SnackbarType]} =
  {
    expired: ['Session expired, please log in again', 'warning'],
    rejected: ['Your account has been rejected. Please contact support.', 'error'],
    suspended: ['Your account has been suspended. Please contact support.', 'warning'],
    pendingApproval: [
      'Your account is pending school approval. Please try again once it is approved.',
      'warning',
    ],
    notStaff: ['This is a parent account. Please use the Sudrin app.', 'warning'],
    inactive: ['Your account is not active yet. Please contact your school.', 'warning'],
  }

/** Tells why nobody is signed in: what passes as a message, and what stays as the notice it gives back. */
export function useAccountNotice(): [notice: AccountEnd | undefined, clear: () => void] {
  const session = service(SessionCubit)
  const {signOutReason: reason} = useHolderState(session)
  const isShown = useIsShown()
  const [notice, setNotice] = useState<AccountEnd>()
  useEffect(() => {
    // The reason is told once: a sign-in page that is covered, or still moves out, must not take it.
    if (!isShown || !reason) return
    session.update({signOutReason: undefined})
    if (reason === 'ACCOUNT_DEACTIVATED' || reason === 'ACCOUNT_DELETED') setNotice(reason)
    else {
      const [text, type] = messages[reason]
      showAppSnackbar(translate(text), type)
    }
  }, [session, reason, isShown])
  return [notice, () => setNotice(undefined)]
}
