import type {ViewStyle} from 'react-native'
import {barWidth, steadyGutter} from '#/platform/scroll-bar/barWidth'

export const steadyBar = steadyGutter as ViewStyle

const atEdge = barWidth > 0 ? {scrollbarGutter: 'stable', marginEnd: -barWidth} : {}
export const barAtEdge = atEdge as ViewStyle

export const sidewaysBar = {showsHorizontalScrollIndicator: barWidth > 0}
