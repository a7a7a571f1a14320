import type {ViewStyle} from 'react-native'
import type {AppPalette} from '#/shell/theme/AppPalette'
import {corners} from '#/shell/theme/measures'

interface FieldState {
  isFocused?: boolean
  hasError?: boolean
  isDisabled?: boolean
}

/** The box of every field, typed into or tapped. */
export function fieldLook(colors: AppPalette, {isFocused, hasError, isDisabled}: FieldState = {}): ViewStyle {
  const line = hasError
    ? colors.asText(colors.error)
    : isFocused
      ? colors.asText(colors.brand)
      : colors.fieldLine
  return {
    minHeight: 52,
    borderRadius: corners.medium,
    borderWidth: 1,
    borderColor: line,
    // A shadow thickens the line without moving the text inside; outside the line it would be cut in a scrolling view.
    boxShadow: isFocused ? `inset 0 0 0 1px ${line}` : 'none',
    backgroundColor: colors.surface,
    opacity: isDisabled ? 0.55 : 1,
  }
}
