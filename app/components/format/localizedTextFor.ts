import type {LocalizedTextInput} from '#/api/types.generated'
import type {Language} from '#/shell/texts/Texts'

/** The English text of a pair for English readers, where there is one; else the Arabic text. */
export const localizedTextFor = (pair: LocalizedTextInput, language: Language): string =>
  (language === 'en' && pair.en) || pair.ar
