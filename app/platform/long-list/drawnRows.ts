/** Which rows of a list are drawn. */
export interface DrawnRows {
  readonly first: number
  /** Behind the last of them. */
  readonly end: number
  /** The room that those before them take. */
  readonly above: number
  /** How high one of them is on average: as much room is kept for each that has yet to come. */
  readonly average: number
}

/** What can be seen, measured from the list's beginning, and the heights of the drawn rows. */
interface Sight {
  readonly top: number
  readonly bottom: number
  readonly heights: readonly number[]
}

/** How far beyond the edges of what is seen rows are drawn; at twice that distance they may go. */
const margin = 500

/** So many rows are drawn at once: they keep up with a quick finger, and no frame is late for those that nobody sees yet. */
const portion = {inSight: 4, ahead: 2}

/**
 * The next step towards the rows that are wanted: the same object when they are all there.
 * Those that were left behind go while others come. Else a page that is scrolled on and on becomes slower and slower.
 */
export function nextDrawnRows(given: DrawnRows, {top, bottom, heights}: Sight, count: number): DrawnRows {
  const height = heights.reduce((sum, one) => sum + one, 0)
  const average = height / heights.length
  let {first, end, above} = given
  let below = above + height
  if (below < top || above > bottom) {
    // The user was quicker, or has jumped: begin anew in the middle, which stays in sight the longest.
    const added = portion.inSight
    first = Math.max(0, Math.min(count - added, Math.floor((top + bottom) / 2 / average)))
    return {first, end: Math.min(count, first + added), above: first * average, average}
  }

  const isOpenAbove = first > 0 && above > top - margin
  const isOpenBelow = end < count && below < bottom + margin
  if (!isOpenAbove && !isOpenBelow) return given

  const heightOf = (index: number) => heights[index - given.first]!
  while (above + heightOf(first) < top - 2 * margin) above += heightOf(first++)
  while (below - heightOf(end - 1) > bottom + 2 * margin) below -= heightOf(--end)

  // What can be seen comes first.
  const most = above > top || below < bottom ? portion.inSight : portion.ahead
  if (isOpenBelow && (below < bottom || above <= top || !isOpenAbove)) {
    end = Math.min(count, end + most)
  } else {
    const added = Math.min(first, most)
    first -= added
    above = first === 0 ? 0 : Math.max(0, above - added * average)
  }
  return {first, end, above, average}
}

/** The same rows drawn as before, once new ones have come in before the first of all. */
export function withNewAtFoot(now: DrawnRows, added: number): DrawnRows {
  // Whoever is at the beginning sees them at once; for others they only take room.
  if (now.first === 0) return {...now, end: now.end + added}
  return {...now, first: now.first + added, end: now.end + added, above: now.above + added * now.average}
}
