import {AppException} from '#/session/AppException'
import {isNetworkFailure} from '#/shell/crashReporting'
import {useTexts} from '#/shell/texts/useTexts'

/** The text for a failure that has been reported already. */
export function useErrorText(error: unknown): string {
  const {t} = useTexts()
  if (error instanceof AppException) return error.message
  return t(isNetworkFailure(error) ? 'Check your internet connection' : 'Something went wrong')
}
