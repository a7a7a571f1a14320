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

/** How far beyond the edges of what is seen rows are drawn, and how much further away they are dropped. */
const margin = 600

/** So few at a time, that every frame is ready in time however fast the page moves. */
const step = 2

/** The next step towards the rows that are wanted: the same object when they are all there. */
export function nextDrawnRows(now: DrawnRows, {top, bottom, heights}: Sight, count: number): DrawnRows {
  const height = heights.reduce((sum, one) => sum + one, 0)
  const average = height / heights.length
  const change = (to: Partial<DrawnRows>) => ({...now, average, ...to})
  const below = now.above + height

  if (below < top - margin || now.above > bottom + margin) {
    // The user has jumped: begin anew where they are.
    const first = Math.max(0, Math.min(count - 1, Math.floor(top / average)))
    return change({first, end: Math.min(count, first + step), above: first * average})
  }
  if (now.end < count && below < bottom) return change({end: Math.min(count, now.end + step)})
  if (now.first > 0 && now.above > top - margin) {
    const first = Math.max(0, now.first - step)
    return change({first, above: first === 0 ? 0 : Math.max(0, now.above - (now.first - first) * average)})
  }
  if (now.end < count && below < bottom + margin) return change({end: Math.min(count, now.end + step)})

  let {first, end, above} = now
  while (end - first > step && above + heights[first - now.first]! < top - 2 * margin) {
    above += heights[first - now.first]!
    first++
  }
  for (
    let edge = below;
    end - first > step && edge - heights[end - 1 - now.first]! > bottom + 2 * margin;
    end--
  ) {
    edge -= heights[end - 1 - now.first]!
  }
  return first === now.first && end === now.end ? now : change({first, end, above})
}
