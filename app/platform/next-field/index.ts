import {type HostInstance, TextInput} from 'react-native'
import {firstView, partsOf} from '#/platform/firstView'
import {endTyping} from '#/platform/keyboard'

/** The cursor goes on to the field behind the present one. Behind the last one the keyboard goes. */
export function goToNextField(): void {
  const present: HostInstance | null = TextInput.State.currentlyFocusedInput()
  const next = present && fieldBehind(present)
  if (next) next.focus()
  else endTyping()
}

function fieldBehind(view: HostInstance): HostInstance | undefined {
  const parent = view.parentElement as HostInstance | null
  if (!parent) return undefined
  const siblings = partsOf(parent)
  return firstView(siblings.slice(siblings.indexOf(view) + 1), isField) ?? fieldBehind(parent)
}

/** A hidden view has no height. */
const isField = (view: HostInstance) =>
  view.tagName.includes('TextInput') && view.getBoundingClientRect().height > 0
