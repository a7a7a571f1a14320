import {type ComponentType, createContext, type ReactNode} from 'react'
import {hideKeyboard} from '#/platform/keyboard'
import {type Page, Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'
import type {PageScope} from '#/state/useHolder'

/** A sheet, dialog or menu that stands above the page it belongs to. */
export interface Layer {
  readonly key: number
  /** Given by the function that opens the layer, so that the first page need not load it. */
  readonly View: ComponentType<LayerProps>
  readonly page: PageScope
  /** The router's key of the page. While another page covers it, the layer waits out of sight. */
  readonly place: number | undefined
  readonly content: ReactNode
  readonly isOpen: boolean
  /** Whether the layer stands beside the button that opened it, not at the screen's foot or middle. */
  readonly isMenu: boolean
  /** Closes the layer without an answer: a tap outside, the back button, Escape. */
  readonly dismiss: () => void
}

/** The key of the layer around a view. */
export const LayerKey = createContext<number | undefined>(undefined)

export interface LayerProps {
  layer: Layer
  isTop: boolean
}

interface FloatingState {
  readonly layers: readonly Layer[]
  /** How often other content has come under the finger, as when a layer opens or closes. */
  readonly turns: number
}

/** Everything that stands above the pages, from the lowest to the topmost. */
export class FloatingCubit extends StateHolder<FloatingState> {
  #nextKey = 0
  readonly #questions = new Map<number, () => void>()

  constructor(private readonly router = service(Router)) {
    super({layers: [], turns: 0})
    this.own(router.listen((now, before) => this.#followTabs(now.pages.at(-1), before.pages.at(-1))))
  }

  /**
   * Opens a layer; resolves with what `close` is called with, or undefined when it is dismissed.
   * It goes when its page goes.
   */
  open<Answer>(
    page: PageScope,
    View: ComponentType<LayerProps>,
    content: (close: (answer?: Answer) => void) => ReactNode,
    isMenu = false,
  ): Promise<Answer | undefined> {
    hideKeyboard()
    return new Promise(resolve => {
      const key = this.#nextKey++
      const close = (answer?: Answer) => {
        disown()
        resolve(answer)
        this.#turn(layers => layers.map(layer => (layer.key === key ? {...layer, isOpen: false} : layer)))
      }
      const dismiss = () => (this.#questions.get(key) ?? close)()
      const disown = page.own(() => close())
      const place = this.router.current?.key
      const layer = {key, View, page, place, content: content(close), isOpen: true, isMenu, dismiss}
      this.#turn(layers => [...layers, layer])
    })
  }

  /** While registered, `ask` is called in place of dismissing the layer; returns how to stop. */
  askBeforeDismissing(key: number, ask: () => void): () => void {
    this.#questions.set(key, ask)
    return () => this.#questions.delete(key)
  }

  /** A layer has other content now, and perhaps another size: the page beside it may be under the finger. */
  noteTurn(): void {
    this.#turn(layers => layers)
  }

  /** Takes away a layer that cannot be drawn, whatever it would ask before. */
  drop({key, dismiss}: Layer): void {
    this.#questions.delete(key)
    dismiss()
    this.remove(key)
  }

  /** Forgets a layer that has moved out. */
  remove(key: number): void {
    this.emit({layers: this.state.layers.filter(layer => layer.key !== key)})
  }

  /** The tabs of a home are one page, and a link may lead to another of them: its layers belong to the last. */
  #followTabs(now: Page | undefined, before: Page | undefined): void {
    if (!now || now.key !== before?.key || now.path === before.path) return
    for (const {place, isOpen, dismiss} of this.state.layers) if (isOpen && place === now.key) dismiss()
  }

  #turn(next: (layers: readonly Layer[]) => readonly Layer[]): void {
    this.emit({layers: next(this.state.layers), turns: this.state.turns + 1})
  }
}
