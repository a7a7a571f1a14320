import {createContext, type ReactNode, useContext, useEffect, useState, useSyncExternalStore} from 'react'
import type {StateHolder} from '#/state/StateHolder'

type HolderType<Holder> = abstract new (...given: never) => Holder
type Closable = Pick<StateHolder<object>, 'close'> & Partial<Pick<StateHolder<object>, 'cover'>>

/**
 * All that lives and ends with one page: its holders, each made when first asked for, and the sheets and overlays that
 * it has opened.
 */
export class PageScope {
  readonly #holders = new Map<HolderType<unknown>, Closable>()
  readonly #releases = new Set<() => void>()
  readonly #begun = new Map<string | number, PageScope>()
  #isCovered = false

  /** The page's holder of this type. One whose constructor needs arguments is made by `create`. */
  get<Holder extends Closable>(type: new () => Holder): Holder
  get<Holder extends Closable>(type: HolderType<Holder>, create?: () => Holder): Holder
  get<Holder extends Closable>(
    type: HolderType<Holder>,
    create = () => new (type as new () => Holder)(),
  ): Holder {
    let holder = this.#holders.get(type)
    if (!holder) {
      holder = create()
      if (this.#isCovered) holder.cover?.(true)
      this.#holders.set(type, holder)
    }
    return holder as Holder
  }

  /**
   * The scope of a page or tab within this one. React may begin to draw that several times before it is seen: it gets
   * the same holders each time, or each would ask the server anew and listen for ever.
   */
  begin(name: string | number): PageScope {
    const scope = this.#begun.get(name) ?? new PageScope()
    this.#begun.set(name, scope)
    return scope
  }

  /** The page or tab has been drawn: from now on its view closes its scope. */
  settle(name: string | number): void {
    this.#begun.delete(name)
  }

  /** The page or tab could not be drawn. */
  giveUp(name: string | number): void {
    this.#begun.get(name)?.close()
    this.#begun.delete(name)
  }

  /** Runs `release` when the page goes, unless the returned function is called before. */
  own(release: () => void): () => void {
    this.#releases.add(release)
    return () => this.#releases.delete(release)
  }

  /** Another page lies over this one, or is gone again. */
  cover(isCovered: boolean): void {
    this.#isCovered = isCovered
    for (const holder of this.#holders.values()) holder.cover?.(isCovered)
  }

  close(): void {
    for (const name of [...this.#begun.keys()]) this.giveUp(name)
    for (const release of this.#releases) release()
    this.#releases.clear()
    for (const holder of this.#holders.values()) holder.close()
    this.#holders.clear()
  }
}

const Scope = createContext<PageScope | undefined>(undefined)

export function PageScopeProvider({page, children}: {page: PageScope; children: ReactNode}) {
  return <Scope value={page}>{children}</Scope>
}

/** The page around this view: pass it to what opens sheets, dialogs and overlays. */
export function usePage(): PageScope {
  const page = useContext(Scope)
  if (!page) throw new Error('No page around this view')
  return page
}

const program = new PageScope()

/** The scope around a page or tab that this view draws. */
export const useOuterScope = (): PageScope => useContext(Scope) ?? program

/** The page's own holder of this type. One whose constructor needs arguments is made by `create`. */
export function useHolder<Holder extends Closable>(type: new () => Holder): Holder
export function useHolder<Holder extends Closable>(type: HolderType<Holder>, create: () => Holder): Holder
export function useHolder<Holder extends Closable>(type: HolderType<Holder>, create?: () => Holder): Holder {
  return usePage().get(type, create)
}

/**
 * A holder of this view alone, closed with it: for a view that may stand several times on one page. React may make it
 * more than once before the view is seen, so its constructor must not ask the server for anything.
 */
export function useOwnHolder<Holder extends Closable>(create: () => Holder): Holder {
  const [holder] = useState(create)
  useEffect(() => () => holder.close(), [holder])
  return holder
}

/** The holder's state, or what `select` takes of it; the view redraws when that changes. */
export function useHolderState<State extends object>(holder: StateHolder<State>): State
export function useHolderState<State extends object, Part>(
  holder: StateHolder<State>,
  select: (state: State) => Part,
): Part
export function useHolderState<State extends object, Part>(
  holder: StateHolder<State>,
  select?: (state: State) => Part,
) {
  const read = () => (select ? select(holder.state) : holder.state)
  return useSyncExternalStore(holder.listen, read, read)
}

/** Runs a load when the view appears, and again when a key changes. Only what a page was opened with needs no key. */
export function useLoad(load: () => unknown, keys: readonly unknown[] = []): void {
  useEffect(() => {
    load()
  }, keys)
}
