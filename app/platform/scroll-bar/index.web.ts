import type {ViewStyle} from 'react-native'
import {barWidth} from '#/platform/scroll-bar/barWidth'

/** The same room on both sides, also while there is nothing to scroll. */
export const steadyBar = {scrollbarGutter: 'stable both-edges'} as unknown as ViewStyle

export const barAtEdge = {scrollbarGutter: 'stable', marginEnd: -barWidth} as unknown as ViewStyle
