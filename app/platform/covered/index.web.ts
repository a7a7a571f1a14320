import type {ViewProps} from 'react-native'

// Kept out of drawing and out of the tab order, but, unlike `display: none`, with its scroll position.
export const covered = {
  style: {visibility: 'hidden', contentVisibility: 'hidden'},
  'aria-hidden': true,
} as unknown as ViewProps
