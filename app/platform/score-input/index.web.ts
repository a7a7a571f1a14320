import type {TextInputProps} from 'react-native'

interface FieldEvent {
  readonly target: unknown
}

let entered: unknown

/**
 * Call it when the field is entered. The toolkit would mark the text a moment later, and whoever types fast would
 * lose the first digit.
 */
export function markScore({target}: FieldEvent): void {
  entered = target
  ;(target as HTMLInputElement).select()
}

/** A click has put the caret somewhere by then; a second one may. */
function onClick(event: FieldEvent) {
  if (entered === event.target) markScore(event)
  entered = undefined
}

export const scoreInput = {inputMode: 'decimal', onClick} as TextInputProps
