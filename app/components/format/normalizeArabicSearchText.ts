/** A text without the signs that people leave out or mix up in Arabic. Searches compare such texts. */
export const normalizeArabicSearchText = (text: string): string =>
  text
    .trim()
    .toLowerCase()
    .replace(/[\u064B-\u0652\u0670\u0640]/g, '')
    .replace(/[أإآ]/g, 'ا')
    .replaceAll('ى', 'ي')
    .replaceAll('ة', 'ه')
    .replace(/\s+/g, ' ')
