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

/** How far beyond the edges of what is seen rows are drawn; at twice that distance they are dropped. */
const margin = 500

/** So few at a time, that every frame is ready in time however fast the page moves. */
const mostInSight = 4
const ahead = 1

/** The next step towards the rows that are wanted: the same object when they are all there. */
export function nextDrawnRows(now: DrawnRows, {top, bottom, heights}: Sight, count: number): DrawnRows {
  const height = heights.reduce((sum, one) => sum + one, 0)
  const average = height / heights.length
  const below = now.above + height
  const change = (to: Partial<DrawnRows>) => ({...now, average, ...to})
  const addAbove = (more: number) => {
    const first = Math.max(0, now.first - more)
    return change({first, above: first === 0 ? 0 : Math.max(0, now.above - (now.first - first) * average)})
  }
  const addBelow = (more: number) => change({end: Math.min(count, now.end + more)})
  const rowsIn = (room: number) => Math.min(mostInSight, Math.ceil(room / average))

  if (below < top || now.above > bottom) {
    // The user was quicker, or has jumped: begin anew in the middle, which stays in sight the longest.
    const first = Math.max(0, Math.min(count - mostInSight, Math.floor((top + bottom) / 2 / average)))
    return change({first, end: Math.min(count, first + mostInSight), above: first * average})
  }
  if (now.end < count && below < bottom) return addBelow(rowsIn(bottom - below))
  if (now.first > 0 && now.above > top) return addAbove(rowsIn(now.above - top))
  if (now.end < count && below < bottom + margin) return addBelow(ahead)
  if (now.first > 0 && now.above > top - margin) return addAbove(ahead)

  const [highest, lowest] = [heights[0]!, heights.at(-1)!]
  if (now.above + highest < top - 2 * margin)
    return change({first: now.first + 1, above: now.above + highest})
  if (below - lowest > bottom + 2 * margin) return change({end: now.end - 1})
  return now
}

/** The same rows drawn as before, once new ones have come in before the first of all. */
export function withNewAtFoot(now: DrawnRows, added: number): DrawnRows {
  // Whoever is at the beginning sees them at once; for others they only take room.
  if (now.first === 0) return {...now, end: now.end + added}
  return {...now, first: now.first + added, end: now.end + added, above: now.above + added * now.average}
}
