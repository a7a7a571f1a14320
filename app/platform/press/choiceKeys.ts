const groups = '[role=radiogroup], [role=tablist], [role=toolbar]'
const choices = '[role=radio], [role=tab], [role=toolbar] button'
const chosen = '[aria-checked=true], [aria-selected=true], [aria-pressed=true]'
/** The toolkit lets the space bar press buttons only, and not these. */
const pressedBySpace = '[role=radio], [role=tab], [role=checkbox], [role=switch], [role=menuitem]'

const choicesIn = (group: Element) =>
  [...group.querySelectorAll<HTMLElement>(choices)].filter(choice => choice.ariaDisabled !== 'true')

/** Makes a group one stop of the Tab key: the chosen option, else the first. Where the focus is already, it stays. */
function joinStops(group: Element): void {
  const all = choicesIn(group)
  const stop = all.find(choice => choice === document.activeElement) ?? all.find(one => one.matches(chosen))
  for (const choice of all) choice.tabIndex = choice === (stop ?? all[0]) ? 0 : -1
}

/** The choice to which an arrow key leads. */
function nextOf(choice: HTMLElement, key: string, group: Element): HTMLElement | undefined {
  const all = choicesIn(group)
  const place = all.indexOf(choice)
  if (group.role === 'toolbar' && (key === 'ArrowUp' || key === 'ArrowDown')) {
    // The days of a month stand in rows: the arrows up and down keep to the column.
    const isInColumn = (other: HTMLElement) => other.offsetLeft === choice.offsetLeft
    return key === 'ArrowUp'
      ? all.slice(0, place).findLast(isInColumn)
      : all.slice(place + 1).find(isInColumn)
  }
  const forward = getComputedStyle(group).direction === 'rtl' ? 'ArrowLeft' : 'ArrowRight'
  const step = key === 'ArrowDown' || key === forward ? 1 : -1
  return all.at((place + step) % all.length)
}

/** In choices, switches and tabs, keys do what they do everywhere, and Tab passes by a group at once. */
export function onChoiceKey(event: KeyboardEvent): void {
  const {key, altKey, ctrlKey, metaKey} = event
  if (altKey || ctrlKey || metaKey) return
  // A key that is held down presses once: the focus may be on another row by then, or on the answer to a question.
  if (key === 'Enter' && event.repeat && (event.target as Element).matches('a, button'))
    event.preventDefault()
  // Only now, just before the browser looks for the next stop, are all choices as they are shown.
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
  const next = nextOf(control, key, group)
  next?.focus()
  // Arrow keys press only a choice. A tab or a menu's entry leads somewhere, and takes a press.
  if (next?.role === 'radio') next.click()
}
