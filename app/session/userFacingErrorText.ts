import {AlreadyStaffException, AppException} from '#/session/AppException'
import {isNetworkFailure, reportError} from '#/shell/crashReporting'
import {translate} from '#/shell/texts/translate'

/** The one line to show for a failure. A failure that no code expects is reported. */
export function userFacingErrorText(error: unknown): string {
  if (error instanceof AlreadyStaffException) {
    return translate('This person is already a staff member in this school')
  }
  if (error instanceof AppException) return error.message
  reportError(error, 'UnexpectedError')
  return translate(isNetworkFailure(error) ? 'Check your internet connection' : 'Something went wrong')
}
