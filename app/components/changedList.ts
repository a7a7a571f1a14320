/**
 * For a list that the school saves as a whole: what a form has added to it and taken out since it was `opened`, done to
 * the list as it is by `now`. So nothing comes back that others have taken out meanwhile.
 */
export const changedList = (
  opened: readonly string[],
  own: readonly string[],
  now: readonly string[],
): readonly string[] => [
  ...now.filter(id => own.includes(id) || !opened.includes(id)),
  ...own.filter(id => !opened.includes(id) && !now.includes(id)),
]
