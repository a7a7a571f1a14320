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
export interface Sight {
  readonly top: number
  readonly bottom: number
  readonly heights: readonly number[]
}

/** How far beyond the edges of what is seen rows are drawn; at twice that distance they are dropped. */
const margin = 500

/** So few at a time, that every frame is ready in time however fast the page moves. */
const missingInSight = 2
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

  if (below < top - margin || now.above > bottom + margin) {
    // The user has jumped: begin anew where they are.
    const first = Math.max(0, Math.min(count - 1, Math.floor(top / average)))
    return change({first, end: Math.min(count, first + missingInSight), above: first * average})
  }
  if (now.end < count && below < bottom) return addBelow(missingInSight)
  if (now.first > 0 && now.above > top) return addAbove(missingInSight)
  if (now.end < count && below < bottom + margin) return addBelow(ahead)
  if (now.first > 0 && now.above > top - margin) return addAbove(ahead)

  const [highest, lowest] = [heights[0]!, heights.at(-1)!]
  if (now.above + highest < top - 2 * margin)
    return change({first: now.first + 1, above: now.above + highest})
  if (below - lowest > bottom + 2 * margin) return change({end: now.end - 1})
  return now
}
