import type {ComponentType, ReactNode} from 'react'
import type {Location, Pages, PlainLocation} from '#/shell/router/Pages'
import type {Ids} from '#/shell/router/readExtra'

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
  /** Reads the screen's argument from what the page was opened with, or from the address's query. */
  readonly read?: ((extra: unknown, query: URLSearchParams) => unknown) | undefined
  /** Where a page leads that needs an argument and has none, as when its address was typed; or a notice. */
  readonly without?: PlainLocation | 'notice' | undefined
  /**
   * A reload leaves only the ids in the argument. Where they are enough, this is 'ids'; else a function that loads the
   * argument by them. Without it the page begins anew, or leads on.
   */
  readonly again?: 'ids' | ((ids: never) => Promise<unknown>) | undefined
  /** Fetches the frame around a tab and its neighbours. Each tab keeps its state while another is shown. */
  readonly frame?: (() => Promise<ComponentType<TabFrameProps>>) | undefined
}

type ScreenOf<Extra> = () => Promise<ComponentType<ScreenProps<Extra>>>

type Again<Extra> = 'ids' | ((ids: Ids) => Promise<Extra | null>)

/** Only what a page is opened with has to be read, and only what it cannot do without can be missing. */
type Reading<Extra> = [Extra] extends [undefined]
  ? {read?: never; without?: never}
  : undefined extends Extra
    ? {read: (extra: unknown, query: URLSearchParams) => Extra; without?: never}
    : {
        read: (extra: unknown, query: URLSearchParams) => Extra | undefined
        without: NonNullable<Route['without']>
      }

/** Lets the compiler check that a page's screen takes what the page is opened with. */
export const route = <At extends Location>(
  entry: {path: At; screen: ScreenOf<Pages[At]>; again?: Again<Pages[At]>} & Reading<Pages[At]>,
): Route => entry as unknown as Route
