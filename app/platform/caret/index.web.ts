import type {TextInputChangeEvent} from 'react-native'

/**
 * Call it in an edit's handler when the field will not show what was typed but `shown`: a browser would put the
 * caret at the end. `before` stood there until the edit; when it is shown again, so is what was marked in it.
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
