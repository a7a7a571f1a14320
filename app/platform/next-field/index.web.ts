/** The cursor goes on to the field behind the present one. The last one lets go. */
export function goToNextField(): void {
  const fields = [...document.querySelectorAll<HTMLElement>('input:enabled, textarea:enabled')].filter(
    field => field.getClientRects().length > 0,
  )
  const present = document.activeElement as HTMLElement
  const next = fields[fields.indexOf(present) + 1]
  if (next) next.focus()
  else present.blur()
}
