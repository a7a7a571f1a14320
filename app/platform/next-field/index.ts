import {type HostInstance, Keyboard, TextInput} from 'react-native'

/** The cursor goes on to the field behind the present one. Behind the last one the keyboard goes. */
export function goToNextField(): void {
  const present: HostInstance | null = TextInput.State.currentlyFocusedInput()
  const next = present && fieldBehind(present)
  if (next) next.focus()
  else Keyboard.dismiss()
}

function fieldBehind(view: HostInstance): HostInstance | undefined {
  const parent = view.parentElement as HostInstance | null
  if (!parent) return undefined
  const siblings = partsOf(parent)
  return firstField(siblings.slice(siblings.indexOf(view) + 1)) ?? fieldBehind(parent)
}

const partsOf = (view: HostInstance) => Array.from(view.children) as HostInstance[]

function firstField(views: readonly HostInstance[]): HostInstance | undefined {
  for (const view of views) {
    const field = view.tagName.includes('TextInput') ? view : firstField(partsOf(view))
    // What is not shown has no height.
    if (field && field.getBoundingClientRect().height > 0) return field
  }
  return undefined
}
