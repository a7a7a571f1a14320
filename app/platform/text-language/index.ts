/** Phones find out by themselves in which language a text is read aloud. */
export const needsLanguage = false
