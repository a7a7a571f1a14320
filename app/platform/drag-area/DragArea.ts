import {createContext} from 'react'
import type {NativeScrollEvent, NativeSyntheticEvent, View} from 'react-native'

interface Scroller {
  readonly view: Pick<View, 'measureInWindow'>
  readonly scrollTo: (offset: number) => void
}

/** So near the edge of what can be seen, it begins to scroll. */
const edge = 72

/** What scrolls on a phone while something in it is dragged to its edge. */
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

/** Around what scrolls. */
export const DragAreaAround = createContext<DragArea | undefined>(undefined)
