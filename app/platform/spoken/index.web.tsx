import {View, type ViewProps} from 'react-native'
import type {AlertViewProps} from '#/platform/spoken/AlertViewProps'

let spoken: HTMLElement | undefined

/** A place that is read aloud when it changes. It is closed: nothing else in the page finds a text twice. */
function placeForEars(): HTMLElement {
  const [frame, place] = [document.createElement('div'), document.createElement('div')]
  frame.style.cssText = 'position: fixed; width: 1px; height: 1px; overflow: hidden; opacity: 0'
  place.ariaLive = 'polite'
  frame.attachShadow({mode: 'closed'}).append(place)
  document.body.append(frame)
  return place
}

/** Has a screen reader say what can be seen by itself, once it has finished what it is saying. */
export function say(text: string): void {
  spoken ??= placeForEars()
  const line = document.createElement('div')
  line.textContent = text
  // The place has to be known before its text comes. What is said next does not take it away.
  setTimeout(() => spoken!.append(line), 100)
  setTimeout(() => line.remove(), 5000)
}

/** A browser reads aloud what stands in an alert. */
export const SpokenNews = (_: {text: string}) => null

export const AlertView = ({text: _, ...view}: AlertViewProps) => <View role="alert" {...view} />

export const namedView: ViewProps = {}

export const pressableRole = (role: ViewProps['role']): ViewProps['role'] => role
