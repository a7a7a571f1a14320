import {AppException} from '#/session/AppException'
import {useTexts} from '#/shell/texts/useTexts'

/** What a view says about a failure that has been reported already. */
export function useErrorText(error: unknown): string {
  const {t} = useTexts()
  return error instanceof AppException ? error.message : t('Something went wrong')
}
