/** A phone's field is as high as its text. Told how many lines it has, it would never show more of them. */
export const lineCount = (_lines: number): number | undefined => undefined
