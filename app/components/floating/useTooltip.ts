import {type Ref, useEffect, useRef, useState} from 'react'
import type {PressableProps as NativeProps, View} from 'react-native'
import {TooltipCubit} from '#/components/floating/TooltipCubit'
import {TooltipView} from '#/components/floating/TooltipView'
import {service} from '#/shell/service'

type Handlers = 'onHoverIn' | 'onHoverOut' | 'onPressIn' | 'onFocus' | 'onBlur' | 'onLongPress'

interface Tooltip extends Partial<Pick<NativeProps, Handlers>> {
  ref: Ref<View>
  onHoverIn: () => void
  onHoverOut: () => void
  onPress?: () => void
}

/** After this long over a button, one wants to know what it does. */
const hoverDelay = 500
/** So long a name stays that was asked for by a long press. */
const readingTime = 2000

/**
 * Shows in words what a button without any does: under a mouse, for the keyboard, and while a finger rests on it,
 * which then presses nothing. What does nothing else shows them `onTap`.
 */
export function useTooltip(text: string, {onTap = false} = {}): Tooltip {
  const ref = useRef<View>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isShown = useRef(false)
  const [isUnderMouse, setIsUnderMouse] = useState(false)
  const after = (delay: number, act: () => void) => {
    clearTimeout(timer.current)
    timer.current = setTimeout(act, delay)
  }
  const show = () => {
    isShown.current = true
    ref.current?.measureInWindow((x, y, width, height) => {
      // The focus may have passed by.
      if (isShown.current) service(TooltipCubit).show({text, x, y, width, height, View: TooltipView})
    })
  }
  const hide = () => {
    clearTimeout(timer.current)
    if (isShown.current) service(TooltipCubit).hide()
    isShown.current = false
  }
  const showForAWhile = () => {
    show()
    after(readingTime, hide)
  }
  useEffect(() => hide, [])
  return {
    ref,
    onHoverIn: () => {
      setIsUnderMouse(true)
      after(hoverDelay, show)
    },
    onHoverOut: () => {
      setIsUnderMouse(false)
      hide()
    },
    onPressIn: hide,
    // A mouse that presses brings the focus along, and needs no name for it.
    onFocus: ({target}) => isByKeyboard(target) && show(),
    onBlur: hide,
    // A mouse has shown it by then: however long its button is held, it presses.
    ...(!isUnderMouse && {onLongPress: showForAWhile}),
    ...(onTap && {onPress: showForAWhile}),
  }
}

const isByKeyboard = (target: unknown) =>
  (target as {matches?: (selector: string) => boolean}).matches?.(':focus-visible') ?? false
