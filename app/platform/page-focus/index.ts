import type {RefObject} from 'react'
import type {View} from 'react-native'

/** A phone's screen reader goes to the new page by itself, since those below are hidden from it. */
export function usePageFocus(_page: RefObject<View | null>, _isTop: boolean): void {}
