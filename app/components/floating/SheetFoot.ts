import {createContext, useContext, useLayoutEffect} from 'react'

interface Foot {
  /** The room below a sheet's content. */
  readonly height: number
  /** Tells the sheet whether a list in it ends with that room already. */
  readonly take: (change: 1 | -1) => void
}

/** Only sheets have one. */
export const SheetFoot = createContext<Foot | undefined>(undefined)

/**
 * For a scrolling view that is the last one in its sheet: the room with which it ends. It then reaches down to the
 * sheet's edge, and no row is cut above that.
 */
export function useSheetFoot(isLast: boolean): number {
  const foot = useContext(SheetFoot)
  const take = isLast ? foot?.take : undefined
  useLayoutEffect(() => {
    take?.(1)
    return () => take?.(-1)
  }, [take])
  return take ? foot!.height : 0
}
