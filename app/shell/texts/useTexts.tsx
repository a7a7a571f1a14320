import {createContext, type ReactNode, useContext} from 'react'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {Texts} from '#/shell/texts/Texts'
import {useHolderState} from '#/state/useHolder'

const Current = createContext<Texts | undefined>(undefined)

/** Follows the language once for the hundreds of views on a page. */
export function TextsProvider({children}: {children: ReactNode}) {
  return <Current value={useHolderState(service(LanguageCubit))}>{children}</Current>
}

/** The interface's texts; the view redraws when the language changes. */
export const useTexts = (): Texts => useContext(Current)!
