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
  /** Gets no event: one that also takes a value, such as a sheet's `close`, would take it for that. */
  onPress?: (() => void) | null | undefined
  /** What a screen reader says, where the content has no text that says it. */
  label?: string | undefined
  /** Of a button that can be chosen: whether it is, which a screen reader says. */
  isChosen?: boolean | undefined
  /** It moves or goes when it is pressed: the second tap of a double tap is not meant for what takes its place. */
  movesAway?: boolean
  style?: StyleProp<ViewStyle>
  /** Added to `style` while a finger or key holds it down. */
  pressedStyle?: ViewStyle
  ref?: Ref<View>
}

const dimmed = {opacity: 0.75}

/** Whatever reacts to a tap; dims while it is pressed, unless told otherwise. */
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
      // An iPhone hides what is in a hidden view, and not the view itself.
      accessible={!rest['aria-hidden']}
      disabled={disabled}
      // Browsers read the one, phones the other.
      {...{[role === 'tab' ? 'aria-selected' : 'aria-pressed']: isChosen}}
      accessibilityState={{selected: isChosen}}
      {...rest}
      onPress={
        onPress &&
        (event => {
          // No finger reaches what lies under it, but keys and screen readers do.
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
