import {showAppSnackbar} from '#/components/floating/snackbar'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {Language} from '#/shell/texts/Texts'
import {translate} from '#/shell/texts/translate'

/** Turns the program to another language, whose texts may have to be fetched first. */
export async function changeLanguage(language: Language): Promise<void> {
  try {
    await service(LanguageCubit).setLanguage(language)
  } catch {
    showAppSnackbar(translate('Check your internet connection'), 'error')
  }
}
