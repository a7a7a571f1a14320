/** Phones leave the caret where it is when a field's text is put back. */
export const keepCaret = (..._edit: readonly unknown[]): void => {}
