/** In metres. */
const goodEnough = 50

/** Without an accuracy, a position is believed. */
export const isAccurate = (accuracy: number | null | undefined): boolean =>
  typeof accuracy !== 'number' || accuracy <= goodEnough
