import {invalid} from '../../service/refusals'

/** Accepts two times, `HH:MM`, of which the end is later on the same day. */
export function checkTimes(start: string, end: string) {
  for (const [field, time] of Object.entries({start_time: start, end_time: end})) {
    if (!/^([01]\d|2[0-3]):[0-5]\d$/.test(time)) {
      throw invalid(field, {ar: 'الوقت غير صحيح', en: 'This is not a time of day'})
    }
  }
  if (end <= start) throw invalid('end_time', {ar: 'النهاية قبل البداية', en: 'The end is before the start'})
}

export function checkDates(start: string, end: string) {
  if (end < start)
    throw invalid('end_date', {ar: 'تاريخ النهاية قبل البداية', en: 'The end date is before the start date'})
}
