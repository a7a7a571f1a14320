import {createContext, useContext} from 'react'

const Embedded = createContext(false)

/** Stands around a screen that is a tab of another one, which shows the title. */
export const EmbeddedPaneMarker = Embedded

export const useIsInEmbeddedPane = (): boolean => useContext(Embedded)
