import {createContext, useContext} from 'react'
import {useWindowDimensions} from 'react-native'
import {usePageInset, useScreenSize} from '#/components/screenSize'

/** How much room the tabs take at the side. */
export const railWidths = {phone: 0, tablet: 104, desktop: 220} as const

export const widestHome = 1200

/** The width that a home's content has. */
export const HomeWidth = createContext(0)
export const useHomeWidth = (): number => useContext(HomeWidth)

/** What it most likely is, until it has been measured: scroll bars may take some of it. */
export function useExpectedHomeWidth(): number {
  const {width} = useWindowDimensions()
  const inset = usePageInset()
  return Math.min(width - railWidths[useScreenSize()] - 2 * inset, widestHome)
}

export const tileGap = 12

/** How wide each of so many tiles in a row is. Their row is a hair narrower than its place, whose width is rounded. */
export function useTileWidth(columnsOf: (width: number) => number): number {
  const width = useHomeWidth()
  const columns = columnsOf(width)
  return (width - 0.5 - (columns - 1) * tileGap) / columns
}
