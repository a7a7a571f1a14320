/** In metres. */
const goodEnough = 50

/** A phone that does not say how sure it is, is taken at its word. */
export const isAccurate = (accuracy: number | null | undefined): boolean =>
  typeof accuracy !== 'number' || accuracy <= goodEnough
