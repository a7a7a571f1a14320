/** An iPhone enlarges text up to 3.6 times. No page has room for that. */
export const mostTextScale = 2
