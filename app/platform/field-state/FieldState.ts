import type {TextInputProps, ViewProps} from 'react-native'

/** Props by which a screen reader says that a field must be filled, and its problem. */
export interface FieldState {
  /** For a field that is typed into. */
  readonly typed: TextInputProps
  /** For a button that opens a choice. */
  readonly chosen: ViewProps
  /** For the mark of fields that must be filled. */
  readonly mark: {readonly nativeID?: string}
  /** For the text with the field's problem. */
  readonly problem: {readonly nativeID?: string}
}
