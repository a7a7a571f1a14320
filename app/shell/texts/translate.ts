import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {Texts} from '#/shell/texts/Texts'

/** The text in the current language; for code that draws nothing. Views take it from `useTexts`. */
export const translate: Texts['t'] = (key, values) => service(LanguageCubit).state.t(key, values)
