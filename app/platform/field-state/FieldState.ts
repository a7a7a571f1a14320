import type {TextInputProps, ViewProps} from 'react-native'

/** What else than its name is heard of a field: that it must be filled, and what is wrong with it. */
export interface FieldState {
  /** For a field that is typed into. */
  readonly typed: TextInputProps
  /** For a button that opens a choice. */
  readonly chosen: ViewProps
  /** For the mark of those that must be filled. */
  readonly mark: {readonly nativeID?: string}
  /** For the text that says what is wrong. */
  readonly problem: {readonly nativeID?: string}
}
