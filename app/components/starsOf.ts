type Star = 'full' | 'half' | 'empty'

/** The five stars of a rating; a quarter is enough for half a star. */
export const starsOf = (rating: number): readonly Star[] =>
  [1, 2, 3, 4, 5].map(position => {
    if (position <= Math.floor(rating)) return 'full'
    return position - rating <= 0.75 ? 'half' : 'empty'
  })
