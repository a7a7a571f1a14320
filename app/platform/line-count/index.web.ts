/** Browsers that cannot make a field as high as its text give it room for so many lines. */
export const lineCount = (lines: number): number | undefined => lines
