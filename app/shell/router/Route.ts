import type {ComponentType, ReactNode} from 'react'

export interface ScreenProps<Extra = undefined> {
  /** What the page was opened with, as its route reads it. */
  extra: Extra
}

/** The frame around the tabs of one home: its navigation and what stands above every tab. */
export interface TabFrameProps {
  /** The tab that is shown. */
  path: string
  children: ReactNode
}

/** One location of the program: which screen it shows and what the screen needs. */
export interface Route {
  readonly path: string
  /** Fetches the screen when it is first opened: `async () => (await import('./X')).X`. */
  readonly screen: () => Promise<ComponentType<ScreenProps<never>>>
  /**
   * Reads the screen's argument from what the page was opened with, or from the address's query;
   * undefined when what it needs is missing.
   */
  readonly read?: (extra: unknown, query: URLSearchParams) => unknown
  /** Where to go when the argument is missing. Without it a plain notice stays. */
  readonly without?: string | undefined
  /** Of a tab: fetches what stands around it and its neighbours. Each keeps its state while another is shown. */
  readonly frame?: (() => Promise<ComponentType<TabFrameProps>>) | undefined
}

/** Lets the compiler check that a screen takes what its route reads. */
export function route<Extra = undefined>(entry: {
  path: string
  screen: () => Promise<ComponentType<ScreenProps<Extra>>>
  read?: (extra: unknown, query: URLSearchParams) => Extra | undefined
  without?: string | undefined
}): Route {
  return entry as unknown as Route
}
