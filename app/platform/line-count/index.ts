/** A phone's field is as high as its text. With a number of lines it would never show more of them. */
export const lineCount = (_lines: number): number | undefined => undefined
