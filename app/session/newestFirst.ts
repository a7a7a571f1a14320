/** How most lists are asked for. */
export const newestFirst = {field: 'created_at', direction: 'DESC'} as const
