import {createContext} from 'react'

interface Resumed {
  /** What its user goes on with on this page. */
  readonly resumedKey?: string | undefined
  /** Draws the page anew with it. */
  readonly resume: (key: string) => void
}

export const Resuming = createContext<Resumed>({resume: () => {}})
