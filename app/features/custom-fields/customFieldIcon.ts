import type {IconShape} from '#/components/Icon'
import {articleIcon} from '#/icons/articleIcon'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {clockIcon} from '#/icons/clockIcon'
import {textAaIcon} from '#/icons/textAaIcon'

const icons: {readonly [type: string]: IconShape} = {
  LONG_TEXT: articleIcon,
  DATE: calendarBlankIcon,
  TIME: clockIcon,
  DATETIME: calendarCheckIcon,
}

export const customFieldIcon = (type: string): IconShape => icons[type] ?? textAaIcon
