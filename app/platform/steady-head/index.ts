import type {RefObject} from 'react'
import type {View} from 'react-native'

/** Phones let a table's head scroll away with the page; browsers keep it in sight. */
export function useSteadyHead(
  _table: RefObject<View | null>,
  _head: readonly RefObject<View | null>[],
): void {}
