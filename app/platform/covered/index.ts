import type {ViewProps} from 'react-native'

/** A page under another one keeps its state and its place, and is neither drawn nor read aloud. */
export const covered: ViewProps = {
  style: {display: 'none'},
  importantForAccessibility: 'no-hide-descendants',
  accessibilityElementsHidden: true,
}
