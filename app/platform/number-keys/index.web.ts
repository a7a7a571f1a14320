export const numberKeys = {inputMode: 'decimal'} as const
