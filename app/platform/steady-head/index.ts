import type {RefObject} from 'react'
import type {View} from 'react-native'

/** Keeps a table's head in sight while the page around it scrolls; phones let it go. */
export function useSteadyHead(
  _table: RefObject<View | null>,
  _head: readonly RefObject<View | null>[],
): void {}
