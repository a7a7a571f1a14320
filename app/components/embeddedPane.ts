import {createContext, useContext} from 'react'

const Embedded = createContext(false)

/** Stands around a screen that is a tab of another: the title is the other's. */
export const EmbeddedPaneMarker = Embedded

export const useIsInEmbeddedPane = (): boolean => useContext(Embedded)
