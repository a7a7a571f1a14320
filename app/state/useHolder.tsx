import {createContext, type ReactNode, useContext, useEffect, useState, useSyncExternalStore} from 'react'
import type {StateHolder} from '#/state/StateHolder'

type HolderType<Holder> = new () => Holder

/** The holders of one page: each is made when first asked for and closed when the page goes. */
export class HolderScope {
  readonly #holders = new Map<HolderType<unknown>, StateHolder<object>>()

  get<Holder extends StateHolder<never>>(type: HolderType<Holder>): Holder {
    let holder = this.#holders.get(type)
    if (!holder) {
      holder = new type() as unknown as StateHolder<object>
      this.#holders.set(type, holder)
    }
    return holder as unknown as Holder
  }

  close(): void {
    for (const holder of this.#holders.values()) holder.close()
    this.#holders.clear()
  }
}

const Scope = createContext<HolderScope | undefined>(undefined)

export function HolderScopeProvider({scope, children}: {scope: HolderScope; children: ReactNode}) {
  return <Scope value={scope}>{children}</Scope>
}

/** For what is drawn outside its page (sheets, dialogs) and still uses the page's holders. */
export function useHolderScope(): HolderScope {
  const scope = useContext(Scope)
  if (!scope) throw new Error('No page around this view')
  return scope
}

/** The page's own holder of this type. */
export function useHolder<Holder extends StateHolder<never>>(type: HolderType<Holder>): Holder {
  return useHolderScope().get(type)
}

/** A holder of this view alone, closed with it: for what may stand several times on one page. */
export function useOwnHolder<Holder extends StateHolder<never>>(create: () => Holder): Holder {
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

/** Runs a load when the view appears and again when one of the keys changes. */
export function useLoad(load: () => unknown, keys: readonly unknown[] = []): void {
  useEffect(() => {
    load()
  }, keys)
}
