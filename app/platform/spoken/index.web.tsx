import {View, type ViewProps} from 'react-native'
import type {AlertViewProps} from '#/platform/spoken/AlertViewProps'

let spoken: HTMLElement | undefined

/** Is read aloud when it changes. As a closed root it hides its text from whatever searches the page. */
function placeForEars(): HTMLElement {
  const [frame, place] = [document.createElement('div'), document.createElement('div')]
  frame.style.cssText = 'position: fixed; width: 1px; height: 1px; overflow: hidden; opacity: 0'
  place.ariaLive = 'polite'
  frame.attachShadow({mode: 'closed'}).append(place)
  document.body.append(frame)
  return place
}

/** Has a screen reader say a text once it has finished its last one. For news that other people see. */
export function say(text: string): void {
  spoken ??= placeForEars()
  const line = document.createElement('div')
  line.textContent = text
  // The element has to be in the page before its text comes. The next text does not remove this one.
  setTimeout(() => spoken!.append(line), 100)
  setTimeout(() => line.remove(), 5000)
}

/** A browser reads an alert aloud by itself. */
export const SpokenNews = (_: {text: string}) => null

export const AlertView = ({text: _, ...view}: AlertViewProps) => <View role="alert" {...view} />

export const namedView: ViewProps = {}

export const pressableRole = (role: ViewProps['role']): ViewProps['role'] => role
