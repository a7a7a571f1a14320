import type {Ref} from 'react'
import {
  Pressable as NativePressable,
  type PressableProps as NativeProps,
  type StyleProp,
  type View,
  type ViewStyle,
} from 'react-native'
import {LoadingOverlayCubit} from '#/components/floating/LoadingOverlayCubit'
import {noteTap, shieldTap} from '#/components/floating/TapShield'
import {pressableRole} from '#/platform/spoken'
import {service} from '#/shell/service'

export interface PressableProps extends Omit<NativeProps, 'style' | 'accessibilityLabel' | 'onPress'> {
  /** Without the event: a function that also takes a value, such as a sheet's `close`, would take it for that. */
  onPress?: (() => void) | null | undefined
  /** The name for a screen reader, where the content has no text. */
  label?: string | undefined
  /** Whether a button that can be chosen is chosen. */
  isChosen?: boolean | undefined
  /** The button moves or goes when pressed: a double tap must not press the next button in its place. */
  movesAway?: boolean
  style?: StyleProp<ViewStyle>
  /** Added to `style` while a finger or key holds the button down. */
  pressedStyle?: ViewStyle
  ref?: Ref<View>
}

const dimmed = {opacity: 0.75}

/** All that can be tapped; dims while it is pressed, unless told otherwise. */
export function Pressable({
  label,
  isChosen,
  movesAway = false,
  role = 'button',
  style,
  pressedStyle = dimmed,
  disabled,
  onPress,
  ...rest
}: PressableProps) {
  return (
    <NativePressable
      role={pressableRole(role)}
      aria-label={label}
      // An iPhone hides the content of a hidden view, and not the view itself.
      accessible={!rest['aria-hidden']}
      disabled={disabled}
      // Browsers read `aria-selected` or `aria-pressed`, phones `accessibilityState`.
      {...{[role === 'tab' ? 'aria-selected' : 'aria-pressed']: isChosen}}
      accessibilityState={{selected: isChosen}}
      {...rest}
      onPress={
        onPress &&
        (event => {
          // The overlay keeps fingers from the page under it, but not keys and screen readers.
          if (service(LoadingOverlayCubit).isWaiting) return
          noteTap(event)
          onPress()
          if (movesAway) shieldTap()
        })
      }
      style={({pressed}) => [style, pressed && pressedStyle]}
    />
  )
}
