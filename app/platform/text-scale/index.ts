/** Phones enlarge all text by themselves. */
export const ownTextScale = 1
