/** A phone closes programs without asking. */
export const askBeforeClosing = (): (() => void) => () => {}
