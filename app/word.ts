export const word = 'hello'
