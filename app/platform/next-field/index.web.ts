import {endTyping} from '#/platform/keyboard'

const fields = 'input:enabled, textarea:enabled, [role=textbox]'

/** The cursor goes on to the field behind the present one. Behind the last one a phone's keyboard goes. */
export function goToNextField(): void {
  const shown = [...document.querySelectorAll<HTMLElement>(fields)].filter(
    field => field.getClientRects().length > 0,
  )
  const present = document.activeElement as HTMLElement
  const next = shown[shown.indexOf(present) + 1]
  if (next) next.focus()
  else endTyping()
}
