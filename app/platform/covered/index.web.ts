import type {ViewProps} from 'react-native'

/** A page that moves out can still be seen, but is neither read aloud nor reached by keys or taps. */
export const passed = {'aria-hidden': true, inert: true} as unknown as ViewProps

// Neither drawn nor in the tab order, but, unlike with `display: none`, with its scroll position.
export const covered = {
  style: {visibility: 'hidden', contentVisibility: 'hidden'},
  'aria-hidden': true,
} as unknown as ViewProps

/** Sheets, dialogs and menus say by themselves that nothing else is to be read. */
export const behind: ViewProps = {}
