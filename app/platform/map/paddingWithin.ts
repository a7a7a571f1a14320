import type {MapPadding} from '#/platform/map/MapControl'

export interface MapSize {
  readonly width: number
  readonly height: number
}

/** At least this part of a map's width and height stays free, however small the screen is. */
const leastShare = 0.2

const shareOf = (one: number, other: number, length: number) =>
  Math.min(1, (length * (1 - leastShare)) / Math.max(1, one + other))

/** The padding itself, or where a small map has no room for it, less of it. */
export function paddingWithin({left, top, right, bottom}: MapPadding, {width, height}: MapSize): MapPadding {
  const across = shareOf(left, right, width)
  const down = shareOf(top, bottom, height)
  return {left: left * across, right: right * across, top: top * down, bottom: bottom * down}
}
