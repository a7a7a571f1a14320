import type {ViewProps} from 'react-native'

/** A page that moves out can still be seen, but is neither read aloud nor reached by taps. */
export const passed: ViewProps = {
  pointerEvents: 'none',
  importantForAccessibility: 'no-hide-descendants',
  accessibilityElementsHidden: true,
}

/** A page under another one keeps its state and its place, and is neither drawn nor read aloud. */
export const covered: ViewProps = {
  style: {display: 'none'},
  importantForAccessibility: 'no-hide-descendants',
  accessibilityElementsHidden: true,
}

/** A page behind a sheet, a dialog or a menu can be seen, and is not read aloud. */
export const behind: ViewProps = {
  importantForAccessibility: 'no-hide-descendants',
  accessibilityElementsHidden: true,
}
