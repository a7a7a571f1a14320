const groups = '[role=radiogroup], [role=tablist]'
const choices = '[role=radio], [role=tab]'
const chosen = '[aria-checked=true], [aria-selected=true]'
/** The toolkit has the space bar press buttons alone. */
const pressedBySpace = `${choices}, [role=checkbox], [role=switch], [role=menuitem]`

const choicesIn = (group: Element) =>
  [...group.querySelectorAll<HTMLElement>(choices)].filter(choice => choice.ariaDisabled !== 'true')

/** A group is one stop: what is chosen in it, else its first choice. Where the focus is already, it stays. */
function joinStops(group: Element): void {
  const all = choicesIn(group)
  const stop = all.find(choice => choice === document.activeElement) ?? all.find(one => one.matches(chosen))
  for (const choice of all) choice.tabIndex = choice === (stop ?? all[0]) ? 0 : -1
}

/** How many choices further an arrow leads. */
function stepOf(key: string, group: Element): number {
  const forward = getComputedStyle(group).direction === 'rtl' ? 'ArrowLeft' : 'ArrowRight'
  return key === 'ArrowDown' || key === forward ? 1 : -1
}

/** Space and arrows do in choices, switches and tabs what they do everywhere, and Tab passes by a group at once. */
export function onChoiceKey(event: KeyboardEvent): void {
  const {key, altKey, ctrlKey, metaKey} = event
  if (altKey || ctrlKey || metaKey) return
  // Just before the browser looks for the next stop: by then all choices are as they are shown.
  if (key === 'Tab') for (const group of document.querySelectorAll(groups)) joinStops(group)
  if (key !== ' ' && !key.startsWith('Arrow')) return
  const control = event.target as HTMLElement
  if (key === ' ') {
    if (!control.matches(pressedBySpace)) return
    event.preventDefault()
    if (!event.repeat) control.click()
    return
  }
  const group = control.matches(choices) && control.closest(groups)
  if (!group) return
  event.preventDefault()
  const all = choicesIn(group)
  const next = all.at((all.indexOf(control) + stepOf(key, group)) % all.length)
  next?.focus()
  // A tab leads to another page: that takes a press.
  if (next?.role === 'radio') next.click()
}
