import type {Texts} from '#/shell/texts/Texts'

/** Several names one after the other, with the comma of the program's language. */
export const listText = (names: readonly string[], {language}: Texts): string =>
  names.join(language === 'ar' ? '، ' : ', ')
