import {createContext} from 'react'
import type {NativeScrollEvent, NativeSyntheticEvent, View} from 'react-native'

interface Scroller {
  readonly view: Pick<View, 'measureInWindow'>
  readonly scrollTo: (offset: number) => void
}

/** In points: so near the edge of the visible part, it begins to scroll. */
const edge = 72

/** The list or view that scrolls on a phone while a row is dragged to its edge. */
export class DragArea {
  #offset = 0
  #length = 0

  constructor(private readonly find: () => Scroller | undefined) {}

  /** For the list or view that scrolls. */
  readonly listeners = {
    onScroll: ({nativeEvent}: NativeSyntheticEvent<Pick<NativeScrollEvent, 'contentOffset'>>) => {
      this.#offset = nativeEvent.contentOffset.y
    },
    onContentSizeChange: (_width: number, height: number) => {
      this.#length = height
    },
  }

  /** Begins to scroll wherever the finger comes to an edge; `onScroll` hears how far it has got. */
  follow(onScroll: (distance: number) => void): {moveTo: (finger: number) => void; end: () => void} {
    const begin = this.#offset
    let offset = begin
    let finger: number | undefined
    let frame = 0
    let isOver = false
    const scroller = this.find()
    scroller?.view.measureInWindow((_x, top, _width, height) => {
      const step = () => {
        if (isOver) return
        frame = requestAnimationFrame(step)
        if (finger === undefined) return
        const beyond = Math.min(0, finger - top - edge) + Math.max(0, finger - top - height + edge)
        const next = Math.max(0, Math.min(this.#length - height, offset + beyond / 6))
        if (next === offset) return
        offset = next
        scroller.scrollTo(offset)
        onScroll(offset - begin)
      }
      step()
    })
    return {
      moveTo: place => {
        finger = place
      },
      end: () => {
        isOver = true
        cancelAnimationFrame(frame)
      },
    }
  }
}

/** The scrolling area around this view. */
export const DragAreaAround = createContext<DragArea | undefined>(undefined)
