import {formatDayMonthYear, parseIsoDate, weekdayLabel} from '#/components/format/dates'
import {listText} from '#/components/format/listText'
import type {Texts} from '#/shell/texts/Texts'

/** الأحد، 8 آذار 2026; a text that is no date stays as it came. */
export function formatSessionDateLabel(day: string | null, texts: Texts): string {
  const date = day && parseIsoDate(day)
  return date
    ? listText([weekdayLabel(date, texts), formatDayMonthYear(date, texts.language)], texts)
    : (day ?? '—')
}
