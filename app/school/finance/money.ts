/** Sums are added and compared in hundredths, so that 0.3 less 0.1 is exactly 0.2. */
const hundredths = (amount: number) => Math.round(amount * 100)

export const sumOf = (amounts: readonly number[]): number =>
  amounts.reduce((sum, amount) => sum + hundredths(amount), 0) / 100

export const less = (amount: number, ...parts: readonly number[]): number =>
  sumOf([amount, ...parts.map(part => -part)])

/** Half a hundredth is nothing that anybody could pay. */
export const isSameAmount = (one: number, other: number): boolean => less(one, other) === 0
