/**
 * For a list that the school saves as a whole: applies the entries that a form has added and taken out since it was
 * `opened` to the list as it is by `now`. So no entry comes back that others have taken out meanwhile.
 */
export const changedList = (
  opened: readonly string[],
  own: readonly string[],
  now: readonly string[],
): readonly string[] => [
  ...now.filter(id => own.includes(id) || !opened.includes(id)),
  ...own.filter(id => !opened.includes(id) && !now.includes(id)),
]
