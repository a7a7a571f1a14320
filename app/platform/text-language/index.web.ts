/** A browser reads a text aloud in the page's language, unless it is told otherwise. */
export const needsLanguage = true
