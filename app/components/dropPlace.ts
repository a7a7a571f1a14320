/**
 * Where a row lands that is dragged by `distance`: it takes the place of every other row whose middle
 * its leading edge has passed. `heights` are those of all rows, with the gap below each.
 */
export function dropPlace(heights: readonly number[], from: number, distance: number): number {
  const step = Math.sign(distance)
  let place = from
  let passed = 0
  while (heights[place + step] !== undefined && Math.abs(distance) > passed + heights[place + step]! / 2) {
    place += step
    passed += heights[place]!
  }
  return place
}
