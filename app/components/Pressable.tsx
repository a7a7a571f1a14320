import {
  Pressable as NativePressable,
  type PressableProps as NativeProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native'
import {useColors} from '#/shell/theme/useColors'

export interface PressableProps extends Omit<NativeProps, 'style' | 'accessibilityLabel'> {
  /** What a screen reader says, where the content has no text that says it. */
  label?: string | undefined
  style?: StyleProp<ViewStyle>
}

/** Whatever reacts to a tap: dims while pressed, and shows when the keyboard is on it. */
export function Pressable({label, style, disabled, ...rest}: PressableProps) {
  const colors = useColors()
  return (
    <NativePressable
      role="button"
      aria-label={label}
      disabled={disabled}
      android_ripple={{color: '#00000014'}}
      {...rest}
      style={state => [
        style,
        state.pressed && {opacity: 0.75},
        // Browsers and hardware keyboards move a focus; phones' fingers do not.
        (state as {focused?: boolean}).focused && {
          outlineWidth: 2,
          outlineOffset: 2,
          outlineColor: colors.asText(colors.brand),
          outlineStyle: 'solid',
        },
      ]}
    />
  )
}
