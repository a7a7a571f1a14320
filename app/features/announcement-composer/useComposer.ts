import {createContext, useContext} from 'react'
import type {AnnouncementComposerCubit} from '#/features/announcement-composer/AnnouncementComposerCubit'
import {useHolderState} from '#/state/useHolder'

/** The announcement that the page's cards change. */
export const Composer = createContext<AnnouncementComposerCubit | undefined>(undefined)

export function useComposer() {
  const composer = useContext(Composer)
  if (!composer) throw new Error('No announcement around this card')
  return {composer, ...useHolderState(composer), lookups: useHolderState(composer.lookups)}
}
