import {useSyncExternalStore} from 'react'
import {lifecycle} from '#/platform/lifecycle'

const read = () => lifecycle.isInForeground

/** Whether the program is on the screen. */
export const useIsInForeground = (): boolean => useSyncExternalStore(lifecycle.listen, read, read)
