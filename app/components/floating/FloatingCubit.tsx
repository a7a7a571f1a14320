import type {ReactNode} from 'react'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'
import type {PageScope} from '#/state/useHolder'

export type LayerKind = 'sheet' | 'dialog' | 'menu' | 'drawer'

/** A sheet, dialog or menu that stands above the page it belongs to. */
export interface Layer {
  readonly key: number
  readonly kind: LayerKind
  readonly page: PageScope
  readonly content: ReactNode
  readonly isOpen: boolean
  /** Closes it without an answer: a tap outside, the back button, Escape. */
  readonly dismiss: () => void
}

interface FloatingState {
  readonly layers: readonly Layer[]
}

/** Everything that stands above the pages, from the lowest to the topmost. */
export class FloatingCubit extends StateHolder<FloatingState> {
  #nextKey = 0

  constructor() {
    super({layers: []})
  }

  /**
   * Opens a layer; resolves with what `close` is called with, or undefined when it is dismissed.
   * It goes when its page goes.
   */
  open<Answer>(
    page: PageScope,
    kind: LayerKind,
    content: (close: (answer?: Answer) => void) => ReactNode,
  ): Promise<Answer | undefined> {
    return new Promise(resolve => {
      const key = this.#nextKey++
      const close = (answer?: Answer) => {
        disown()
        resolve(answer)
        this.#change(layers => layers.map(layer => (layer.key === key ? {...layer, isOpen: false} : layer)))
      }
      const dismiss = () => close()
      const disown = page.own(dismiss)
      const layer = {key, kind, page, content: content(close), isOpen: true, dismiss}
      this.#change(layers => [...layers, layer])
    })
  }

  /** Forgets a layer that has moved out. */
  remove(key: number): void {
    this.#change(layers => layers.filter(layer => layer.key !== key))
  }

  #change(next: (layers: readonly Layer[]) => readonly Layer[]): void {
    this.emit({layers: next(this.state.layers)})
  }
}

/** Slides a sheet up from the bottom: `openSheet(page, close => <GradeSheet onPick={close} />)`. */
export const openSheet = <Answer,>(
  page: PageScope,
  content: (close: (answer?: Answer) => void) => ReactNode,
): Promise<Answer | undefined> => service(FloatingCubit).open(page, 'sheet', content)

export const openDialog = <Answer,>(
  page: PageScope,
  content: (close: (answer?: Answer) => void) => ReactNode,
): Promise<Answer | undefined> => service(FloatingCubit).open(page, 'dialog', content)

/** Slides a menu in from the side where lines begin. */
export const openDrawer = (page: PageScope, content: (close: () => void) => ReactNode): Promise<unknown> =>
  service(FloatingCubit).open(page, 'drawer', content)
