import type {TextInputChangeEvent} from 'react-native'

/**
 * Call it in an edit's handler when the field will show `shown` in place of the typed text: a browser would put the
 * caret at the end. `before` is the text before the edit; when that is shown again, the same letters are marked again.
 */
export function keepCaret(event: TextInputChangeEvent, before: string, shown: string): void {
  const input = event.target as unknown as HTMLInputElement
  const typed = input.value
  const end = Math.max(0, shown.length - (typed.length - (input.selectionEnd ?? typed.length)))
  let start = shown === before ? 0 : end
  while (start < end && before[start] === typed[start]) start++
  // The toolkit has put the text back by then.
  queueMicrotask(() => input.setSelectionRange(start, end))
}
