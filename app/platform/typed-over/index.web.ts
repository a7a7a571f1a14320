import type {TextInputProps} from 'react-native'

interface FieldEvent {
  readonly target: unknown
}

let entered: unknown

/**
 * Call it when the field is entered. The toolkit would mark the text a moment later, and people who type fast would
 * lose the first digit.
 */
export function markText({target}: FieldEvent): void {
  entered = target
  const field = target as HTMLInputElement
  field.select()
  // Safari does not scroll to a field whose text is marked while it is entered.
  field.scrollIntoView({block: 'nearest'})
}

/** Safari puts the caret somewhere after the click that enters the field, other browsers before it; a second one may. */
function onMouseUp(event: FieldEvent & {preventDefault(): void}) {
  if (entered === event.target) event.preventDefault()
}

function onClick(event: FieldEvent) {
  if (entered === event.target) markText(event)
  entered = undefined
}

export const typedOver = {onMouseUp, onClick} as TextInputProps
