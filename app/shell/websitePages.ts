import {settings} from '#/shell/settings'
import type {Language} from '#/shell/texts/Texts'

const pageAddress = (page: string, language: Language): string =>
  `${settings.websiteUrl ?? settings.apiUrl}${language === 'en' ? '/en' : ''}/${page}`

export const termsPageAddress = (language: Language): string => pageAddress('terms', language)

export const privacyPageAddress = (language: Language): string => pageAddress('privacy', language)
