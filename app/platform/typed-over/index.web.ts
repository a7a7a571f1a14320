import type {TextInputProps} from 'react-native'

interface FieldEvent {
  readonly target: unknown
}

let entered: unknown

/**
 * Call it when the field is entered. The toolkit would mark the text a moment later, and whoever types fast would
 * lose the first digit.
 */
export function markText({target}: FieldEvent): void {
  entered = target
  ;(target as HTMLInputElement).select()
}

/** A click has put the caret somewhere by then; a second one may. */
function onClick(event: FieldEvent) {
  if (entered === event.target) markText(event)
  entered = undefined
}

export const typedOver = {onClick} as TextInputProps
