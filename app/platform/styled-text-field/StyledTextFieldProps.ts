import type {Ref} from 'react'
import type {TextStyle} from 'react-native'
import type {FieldName} from '#/platform/field-name/FieldName'

/** From the first letter to the first after it. */
export interface TextPart {
  readonly start: number
  readonly end: number
}

export interface StyledSpan {
  /** Where the span begins in the text. */
  readonly start: number
  readonly text: string
  /** Empty for text that looks like the field's own. */
  readonly style: TextStyle
}

export interface StyledTextFieldHandle {
  /** Goes back to where the user was in the text. */
  focus(): void
}

export interface StyledTextFieldProps {
  spans: readonly StyledSpan[]
  /** Undefined until the user has been in the text. */
  selection: TextPart | undefined
  /** After each edit, and each time that the caret has moved. */
  onChange: (value: {readonly text: string; readonly selection: TextPart | undefined}) => void
  /** Called for "Undo" where the device itself cannot take back an edit. */
  onUndo: () => void
  onRedo: () => void
  /** The actions of Control or Command with a letter. */
  shortcuts: {readonly [letter: string]: () => void}
  onFocus: () => void
  onBlur: () => void
  /** For a screen reader. */
  name: FieldName['field']
  /** In which direction its lines are read. */
  direction: 'rtl' | 'ltr'
  /** Plain sizes and names alone. */
  style: {
    readonly color: string
    readonly fontFamily: string
    readonly fontSize: number
    readonly minHeight: number
    readonly maxHeight: number
    readonly padding: number
  }
  ref?: Ref<StyledTextFieldHandle>
}
