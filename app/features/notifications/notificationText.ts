/*
 * Picks a notification's title and body in the reader's language: English for 'en', Arabic for any
 * other. An empty translation counts as missing and gives way to the general field. Bodies also
 * lose their markup.
 */
import {richMarkupToPlainText} from '#/components/rich-text/decodeRichMarkup'
import type {SchoolNotificationFields} from '#/school/notifications/fragments.generated'
import type {Language} from '#/shell/texts/Texts'

type Written = Pick<
  SchoolNotificationFields,
  'title' | 'title_ar' | 'title_en' | 'body' | 'body_ar' | 'body_en'
>

export const notificationTitle = ({title, title_ar, title_en}: Written, language: Language): string =>
  (language === 'en' ? title_en : title_ar) || title

export const notificationBody = ({body, body_ar, body_en}: Written, language: Language): string =>
  richMarkupToPlainText((language === 'en' ? body_en : body_ar) || body)
