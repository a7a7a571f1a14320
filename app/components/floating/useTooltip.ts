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

/** In milliseconds: somebody who stays so long over a button wants to know its name. */
const hoverDelay = 500
/** In milliseconds: how long a name stays after a long press. */
const readingTime = 2000

/**
 * Shows the name of a button that has only an icon: under a mouse, for the keyboard, and while a finger rests on it,
 * which then presses nothing. A view that has no other use for a tap shows it `onTap`.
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
      // The focus may have left the button already.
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
    // A mouse that presses the button also gives it the focus, and needs no name.
    onFocus: ({target}) => isByKeyboard(target) && show(),
    onBlur: hide,
    // Under a mouse the name is shown already: however long its button is held, it presses.
    ...(!isUnderMouse && {onLongPress: showForAWhile}),
    ...(onTap && {onPress: showForAWhile}),
  }
}

const isByKeyboard = (target: unknown) =>
  (target as {matches?: (selector: string) => boolean}).matches?.(':focus-visible') ?? false
