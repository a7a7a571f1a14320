/** A score as it is read: whole, or with one decimal. */
export const formatScore = (score: number): string => String(Math.round(score * 10) / 10)
