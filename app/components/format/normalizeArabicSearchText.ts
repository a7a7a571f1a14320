/** A text without what people leave out or mix up when they type Arabic. Searches compare such texts. */
export const normalizeArabicSearchText = (text: string): string =>
  text
    .trim()
    .toLowerCase()
    .replace(/[\u064B-\u0652\u0670\u0640]/g, '')
    .replace(/[أإآ]/g, 'ا')
    .replaceAll('ى', 'ي')
    .replaceAll('ة', 'ه')
    .replace(/\s+/g, ' ')
