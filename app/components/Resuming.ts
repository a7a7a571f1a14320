import {createContext} from 'react'

interface Resumed {
  /** The unsent text with which the user goes on on this page. */
  readonly resumedKey?: string | undefined
  /** Draws the page anew with that text. */
  readonly resume: (key: string) => void
}

export const Resuming = createContext<Resumed>({resume: () => {}})
