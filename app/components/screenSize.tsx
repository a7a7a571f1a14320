import {createContext, type ReactNode, useContext} from 'react'
import {useWindowDimensions, type ViewStyle} from 'react-native'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {ownTextScale} from '#/platform/text-scale'
import {mostTextScale} from '#/platform/text-scale/mostTextScale'

/** From the smallest to the largest; a phone stays one when it is turned. */
export type ScreenSizeClass = 'phone' | 'tablet' | 'desktop'

function screenSizeClassOf(width: number, height: number): ScreenSizeClass {
  if (Math.min(width, height) < 600) return 'phone'
  return width < 900 ? 'tablet' : 'desktop'
}

const Current = createContext<ScreenSizeClass>('phone')
const TextScale = createContext(1)

/** Follows the window once for the hundreds of views on a page. */
export function ScreenSizeProvider({children}: {children: ReactNode}) {
  const {width, height, fontScale} = useWindowDimensions()
  return (
    <TextScale value={Math.min(Math.max(1, fontScale * ownTextScale), mostTextScale)}>
      <Current value={screenSizeClassOf(width, height)}>{children}</Current>
    </TextScale>
  )
}

export const useScreenSize = (): ScreenSizeClass => useContext(Current)

/** How many times as large as usual the device's owner has set all text; at least 1. */
export const useTextScale = (): number => useContext(TextScale)

/** Whether letters are so large that views side by side may need a line each. */
export const useIsTextLarge = (): boolean => useTextScale() > 1.15

/** The room between a page's edges and its content. */
const pageInsets: {readonly [size in ScreenSizeClass]: number} = {phone: 16, tablet: 24, desktop: 32}

/** The room between a sheet's edges and its content. */
export const sheetInset = 16

export const usePageInset = (): number => pageInsets[useScreenSize()]

/** Rows and fields wider than this are tiring to read. */
export const contentWidth = 840

/** True for pages that end above the phone's own buttons. */
export const AbovePhoneButtons = createContext(false)

/** How much of a page's foot lies under the phone's own buttons. */
export function useCoveredFoot(): number {
  const {bottom} = useSafeAreaInsets()
  return useContext(AbovePhoneButtons) ? 0 : bottom
}

/** The room around a page's content, with which the last row can be scrolled clear of the button that floats there. */
export function usePagePadding(): ViewStyle {
  const textScale = useTextScale()
  const inset = usePageInset()
  const foot = useCoveredFoot()
  return {
    marginHorizontal: 'auto',
    width: '100%',
    maxWidth: contentWidth + 2 * inset,
    paddingHorizontal: inset,
    paddingTop: inset,
    paddingBottom: 40 + 60 * textScale + foot,
  }
}
