import type {ViewProps} from 'react-native'
import {onChoiceKey} from '#/platform/press/choiceKeys'
import {beginPress} from '#/platform/press/press'

let release = () => {}

/** After a touch the click comes by itself, a moment later; after a drag there is none. */
const latestClick = 100

interface Press {
  readonly control: HTMLElement
  readonly isByMouse: boolean
  readonly x: number
  readonly y: number
}

let press: Press | undefined

const controlAt = (target: EventTarget | null) =>
  (target as Element).closest<HTMLElement>('a, button, [role=radio], [role=tab], [tabindex="0"]')

const listen = <Type extends keyof WindowEventMap>(
  type: Type,
  listener: (event: WindowEventMap[Type]) => void,
) => addEventListener(type, listener, {capture: true})
listen('pointerdown', ({target, pointerType, clientX: x, clientY: y}) => {
  release = beginPress()
  const control = controlAt(target)
  press = control ? {control, isByMouse: pointerType === 'mouse', x, y} : undefined
})
listen('pointerup', () => setTimeout(release, latestClick))
listen('pointercancel', () => release())
listen('click', event => {
  setTimeout(release)
  // A click by a key, or by the program, is passed on as it is.
  const pressed = event.isTrusted && event.detail > 0 ? press : undefined
  press = undefined
  if (!pressed) return
  // Somebody who draws a mouse over a text wants to mark it.
  if (pressed.isByMouse && !hasKeptStill(pressed, event)) return stop(event)
  if (pressed.control.contains(event.target as Node)) return
  // An old phone may draw a new list while a finger is on a row. The browser would press the row in its place.
  const {control} = pressed
  const isThere = control.isConnected
  if (isThere ? !hasSlippedAway(pressed, event) : isAlike(control, controlAt(event.target))) return
  stop(event)
  const {clientX, clientY, detail} = event
  const meant = new MouseEvent('click', {bubbles: true, cancelable: true, clientX, clientY, detail})
  if (isThere) control.dispatchEvent(meant)
})

listen('keydown', onChoiceKey)

function stop(event: Event): void {
  event.stopImmediatePropagation()
  event.preventDefault()
}

const hasKeptStill = ({x, y}: Press, {clientX, clientY}: MouseEvent) =>
  Math.hypot(clientX - x, clientY - y) <= 10

/** The same button, drawn anew. */
const isAlike = (one: Element, other: Element | null) =>
  one.ariaLabel === other?.ariaLabel && one.textContent === other.textContent

/** Whether the pressed button has moved from under a finger that kept still. */
function hasSlippedAway(press: Press, event: MouseEvent): boolean {
  const {control, x, y} = press
  if (!hasKeptStill(press, event) || control.closest('[aria-hidden="true"], [inert]')) return false
  const {left, right, top, bottom} = control.getBoundingClientRect()
  const isInPlace = x >= left && x <= right && y >= top && y <= bottom
  return !isInPlace && control.contains(document.elementFromPoint((left + right) / 2, (top + bottom) / 2))
}

/** A browser tells of every press by itself. */
export const pressListeners: ViewProps = {}
