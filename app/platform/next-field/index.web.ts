/** The cursor goes on to the field behind the present one. */
export function goToNextField(): void {
  const fields = [...document.querySelectorAll<HTMLElement>('input:enabled, textarea:enabled')].filter(
    field => field.getClientRects().length > 0,
  )
  fields[fields.indexOf(document.activeElement as HTMLElement) + 1]?.focus()
}
