/**
 * How much of a week's row so many days take. A hair less than it is, or phones would find no room for the last day
 * and begin another row with it.
 */
export const daysWidth = (days: number) => `${days * 14.285}%` as const
