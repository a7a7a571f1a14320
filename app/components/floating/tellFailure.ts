import {type Snackbar, SnackbarCubit, serverErrorText, showAppSnackbar} from '#/components/floating/snackbar'
import {ApiException, AppException, SessionExpiredException} from '#/session/AppException'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'

const told = new WeakSet<object>()

/** For a form that shows a failure in a better place, as at its field: then no message shows it again. */
export function keepFromTelling(failure: unknown): void {
  if (failure instanceof Object) told.add(failure)
}

const subjects = new WeakMap<object, string>()

/** Has a failure's message begin with what it is about: by then its user may be at the next person's page. */
export async function savedFor<Result>(subject: string, change: Promise<Result>): Promise<Result> {
  try {
    return await change
  } catch (error) {
    // Changes that wait for one answer fail with one error.
    if (error instanceof Object)
      subjects.set(error, [subjects.get(error), subject].filter(Boolean).join('\n'))
    throw error
  }
}

/** The message that last said whose change has failed, or that one may have been saved all the same. */
let ofChange: Snackbar | undefined

/** That message, while it is still shown. */
const standing = () => {
  const {bar} = service(SnackbarCubit).state
  return bar === ofChange ? bar : undefined
}

/** Says what was saved, below a failure that is still shown: that one is about somebody else. */
export function tellSaved(text: string): void {
  const failure = standing()
  if (failure) {
    showAppSnackbar(`${failure.text}\n${text}`, 'error')
    ofChange = service(SnackbarCubit).state.bar
  } else showAppSnackbar(text, 'success')
}

/**
 * Shows a failure's message once, however often this is called with it. A failure that `isInSight` stands on the page
 * as well: its message does not replace the one that something has been saved, or has not.
 */
export function tellFailure(failure: unknown, isInSight = false): void {
  // Later, since the code that awaits the change may call `keepFromTelling` first.
  setTimeout(() => {
    if (isInSight && (service(SnackbarCubit).state.bar?.type === 'success' || standing())) return
    if (failure instanceof Object) {
      // The sign-in page says why a session has ended.
      if (told.has(failure) || failure instanceof SessionExpiredException) return
      told.add(failure)
    }
    const known = failure instanceof AppException ? failure : undefined
    const subject = known && subjects.get(known)
    const words = known && userFacingErrorText(known)
    // The program's own messages, such as that a colleague was quicker, are no errors of the server.
    const isOwnWord = known?.isNetwork || !(known instanceof ApiException)
    const problem = words && isOwnWord ? words : serverErrorText(words)
    const reason = known?.mayHaveArrived
      ? `${problem.replace(/\.$/, '')}. ${translate('failure.mayHaveArrived')}`
      : problem
    // Where the line breaks, changes for several people fail at once: they are named above one reason.
    const before = (subject && standing()?.text.split('\n')) || []
    if (before.at(-1) === reason) before.pop()
    const text = [...before, subject, reason].filter(Boolean).join('\n')
    showAppSnackbar(text, 'error', undefined, isInSight)
    if (subject || known?.mayHaveArrived) ofChange = service(SnackbarCubit).state.bar
  })
}
