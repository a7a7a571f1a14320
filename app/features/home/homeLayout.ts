import {createContext, useContext} from 'react'
import {useWindowDimensions} from 'react-native'
import {usePageInset, useScreenSize} from '#/components/screenSize'

/** The width of the tabs at the side. */
export const railWidths = {phone: 0, tablet: 104, desktop: 220} as const

export const widestHome = 1200

/** The width of a home's content. */
export const HomeWidth = createContext(0)
export const useHomeWidth = (): number => useContext(HomeWidth)

/** The most likely width, until it has been measured: scroll bars may take some of it. */
export function useExpectedHomeWidth(): number {
  const {width} = useWindowDimensions()
  const inset = usePageInset()
  return Math.min(width - railWidths[useScreenSize()] - 2 * inset, widestHome)
}

export const tileGap = 12

/** The width of each tile in a row of so many. Their row is a hair narrower than its place, whose width is rounded. */
export function useTileWidth(columnsOf: (width: number) => number): number {
  const width = useHomeWidth()
  const columns = columnsOf(width)
  return (width - 0.5 - (columns - 1) * tileGap) / columns
}
