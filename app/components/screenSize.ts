import {useWindowDimensions} from 'react-native'

/** From the smallest to the largest; a phone stays one when it is turned. */
export type ScreenSizeClass = 'phone' | 'tablet' | 'desktop'

export function screenSizeClassOf(width: number, height: number): ScreenSizeClass {
  if (Math.min(width, height) < 600) return 'phone'
  return width < 900 ? 'tablet' : 'desktop'
}

export function useScreenSize(): ScreenSizeClass {
  const {width, height} = useWindowDimensions()
  return screenSizeClassOf(width, height)
}

/** The room between a page's edges and its content. */
export const pageInsets: {readonly [size in ScreenSizeClass]: number} = {phone: 16, tablet: 24, desktop: 32}
