import {useWindowDimensions} from 'react-native'
import {usePageInset, useScreenSize} from '#/components/screenSize'

/** How much room the tabs take at the side. */
export const railWidths = {phone: 0, tablet: 104, desktop: 220} as const

export const widestHome = 1200

/** The width that a home's content has. */
export function useHomeWidth(): number {
  const {width} = useWindowDimensions()
  const inset = usePageInset()
  return Math.min(width - railWidths[useScreenSize()] - 2 * inset, widestHome)
}

export const tileGap = 12

/** How wide each of so many tiles in a row is. A hair less than its share, or rounding would break the row. */
export function useTileWidth(columnsOf: (width: number) => number): number {
  const width = useHomeWidth()
  const columns = columnsOf(width)
  return (width - (columns - 1) * tileGap) / columns - 0.01
}
