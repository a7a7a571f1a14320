import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {Texts} from '#/shell/texts/Texts'
import {useHolderState} from '#/state/useHolder'

/** The interface's texts; the view redraws when the language changes. */
export const useTexts = (): Texts => useHolderState(service(LanguageCubit))
