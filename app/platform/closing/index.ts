/** A phone closes programs without asking. */
export const askBeforeClosing = (): (() => void) => () => {}

/** Phones have one window only. */
export const reloadUnasked = (): void => {}
export const takeLossOfInput = (): boolean => false
