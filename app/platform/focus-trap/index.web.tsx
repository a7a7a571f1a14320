import {useEffect, useRef, useState} from 'react'
import {View} from 'react-native'
import type {FocusTrapProps} from '#/platform/focus-trap/FocusTrapProps'
import {passThrough} from '#/platform/touch/passThrough'

const reachable = 'a[href], button:not(:disabled), input:not(:disabled), textarea, [tabindex="0"]'

/** The Tab key stays inside while this is on top, Escape leaves it, and focus then returns to where it was. */
export function FocusTrap({isActive, onEscape, children}: FocusTrapProps) {
  const frame = useRef<View>(null)
  // Asked for before a field inside takes the focus.
  const [opener] = useState(() => document.activeElement as HTMLElement | null)
  const leave = useRef(onEscape)
  useEffect(() => {
    leave.current = onEscape
  })
  useEffect(() => {
    if (!isActive) return
    const element = frame.current as unknown as HTMLElement
    const hasFocus = () => element.contains(document.activeElement)
    if (!hasFocus()) element.focus()
    const onKey = (event: KeyboardEvent) => {
      if (event.key === 'Escape') leave.current()
      if (event.key !== 'Tab') return
      const stops = [...element.querySelectorAll<HTMLElement>(reachable)]
      const edge = event.shiftKey ? stops[0] : stops.at(-1)
      if (document.activeElement !== edge && hasFocus()) return
      event.preventDefault()
      const next = event.shiftKey ? stops.at(-1) : stops[0]
      next?.focus()
    }
    // On its way in: text fields let no key out.
    document.addEventListener('keydown', onKey, true)
    return () => {
      document.removeEventListener('keydown', onKey, true)
      if (hasFocus()) opener?.focus()
    }
  }, [isActive, opener])
  return (
    <View
      ref={frame}
      role="dialog"
      aria-modal
      tabIndex={-1}
      style={[passThrough, {flexShrink: 1, outlineStyle: 'none'} as object]}
    >
      {children}
    </View>
  )
}
