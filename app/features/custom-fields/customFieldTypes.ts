import type {StudentCustomFieldType} from '#/api/types.generated'
import type {IconShape} from '#/components/Icon'
import {articleIcon} from '#/icons/articleIcon'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {clockIcon} from '#/icons/clockIcon'
import {textAaIcon} from '#/icons/textAaIcon'
import type {TextKey} from '#/shell/texts/Texts'

interface CustomFieldLook {
  readonly icon: IconShape
  readonly label: TextKey
}

/** The types of the school's own fields. */
export const customFieldTypes: {readonly [Type in StudentCustomFieldType]: CustomFieldLook} = {
  TEXT: {icon: textAaIcon, label: 'customFields.type.text'},
  LONG_TEXT: {icon: articleIcon, label: 'customFields.type.longText'},
  DATE: {icon: calendarBlankIcon, label: 'customFields.type.date'},
  TIME: {icon: clockIcon, label: 'customFields.type.time'},
  DATETIME: {icon: calendarCheckIcon, label: 'customFields.type.datetime'},
}

/** An unknown type counts as text. */
export const customFieldLook = (type: string): CustomFieldLook =>
  customFieldTypes[type as StudentCustomFieldType] ?? customFieldTypes.TEXT
