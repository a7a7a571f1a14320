import type {ViewProps} from 'react-native'

/** Still to be seen while it moves, but already neither read aloud nor reached by keys or taps. */
export const passed = {'aria-hidden': true, inert: true} as unknown as ViewProps

// Kept out of drawing and out of the tab order, but, unlike `display: none`, with its scroll position.
export const covered = {
  style: {visibility: 'hidden', contentVisibility: 'hidden'},
  'aria-hidden': true,
} as unknown as ViewProps

/** Whatever stands above a page says by itself that nothing else is to be read. */
export const behind: ViewProps = {}
