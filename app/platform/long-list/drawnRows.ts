/** Which rows of a list are drawn. */
export interface DrawnRows {
  readonly first: number
  /** The index after the last drawn row. */
  readonly end: number
  /** The height of all rows above the drawn ones. */
  readonly above: number
  /** How high one of them is on average. */
  readonly average: number
  /**
   * How high any row of the list is taken to be. It hardly ever changes: if the whole list became a little longer or
   * shorter at each step of scrolling, the browser would lay out and paint more than the new rows.
   */
  readonly typical: number
}

/** The visible part, measured from the first drawn row, and how high the drawn rows are. */
interface Sight {
  readonly top: number
  readonly bottom: number
  readonly height: number
  /** The height of each row. A function, since measuring takes long, and most steps of scrolling change nothing. */
  readonly measure: () => readonly number[]
}

/** In pixels: how much of a list is drawn at first, enough for a phone's screen. */
export const firstScreen = 900

/** In pixels: how far beyond the visible part rows are drawn; at twice that distance they may go. */
const margin = 800

/**
 * So few rows are drawn at once that no frame is late for them. Where somebody scrolls faster, shades stand there for a
 * moment: with more rows at once each frame would take longer, and the list fall behind still further.
 */
const portionAt = (reserve: number, height: number) => (reserve < 0 && height < 300 ? 2 : 1)

/**
 * The next step towards the rows that are wanted: the same object when they are all there. Rows that were left behind
 * go while others come, or a page that is scrolled on and on becomes slower and slower.
 */
export function nextDrawnRows(given: DrawnRows, sight: Sight, count: number): DrawnRows {
  let {first, end, above} = given
  const top = above + sight.top
  const bottom = above + sight.bottom
  const average = sight.height / (end - first)
  const typical = Math.abs(average - given.typical) > given.typical / 4 ? average : given.typical
  let below = above + sight.height
  if (below < top || above > bottom) {
    // The user was quicker, or has jumped: the list begins anew in the middle, which stays in sight the longest.
    const added = portionAt(-1, typical)
    first = Math.max(0, Math.min(count - added, Math.floor((top + bottom) / 2 / typical)))
    return {first, end: Math.min(count, first + added), above: first * typical, average, typical}
  }

  const isOpenAbove = first > 0 && above > top - margin
  const isOpenBelow = end < count && below < bottom + margin
  if (!isOpenAbove && !isOpenBelow) return given

  const heights = sight.measure()
  const heightOf = (index: number) => heights[index - given.first]!
  while (above + heightOf(first) < top - 2 * margin) above += heightOf(first++)
  while (below - heightOf(end - 1) > bottom + 2 * margin) below -= heightOf(--end)

  // Visible rows come first.
  if (isOpenBelow && (below < bottom || above <= top || !isOpenAbove)) {
    end = Math.min(count, end + portionAt(below - bottom, typical))
  } else {
    const added = Math.min(first, portionAt(top - above, typical))
    first -= added
    above = first === 0 ? 0 : Math.max(0, above - added * average)
  }
  return {first, end, above, average, typical}
}

/** The same rows drawn as before, once new ones have come in before the first of all. */
export function withNewAtFoot(now: DrawnRows, added: number): DrawnRows {
  // Somebody who is at the beginning sees the new rows at once; for others they only take room.
  if (now.first === 0) return {...now, end: now.end + added}
  return {...now, first: now.first + added, end: now.end + added, above: now.above + added * now.average}
}
