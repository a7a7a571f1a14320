import {weekdayOf} from './Clock'
import type {School} from './School'
import type {AutoReplyRule} from './schema.generated'

/** The rule by which the school answers at this moment, if nobody is there. */
export function autoReplyNow(school: School): AutoReplyRule | undefined {
  const {today, settings, service} = school
  const isHoliday = school.Holiday.all.some(
    ({start_date, end_date}) => start_date <= today && today <= end_date,
  )
  const [hours, minutes] = new Intl.DateTimeFormat('en-GB', {
    timeZone: settings.timezone,
    hour: '2-digit',
    minute: '2-digit',
  })
    .format(service.clock.now())
    .split(':')
    .map(Number)
  const now = hours! * 60 + minutes!
  return school.AutoReplyRule.where({is_active: true}).find(rule => {
    if (rule.on_holidays) return isHoliday
    const isDay = rule.weekdays.length === 0 || rule.weekdays.includes(weekdayOf(today))
    return isDay && isWithin(now, rule)
  })
}

/** A window whose end comes before its start lasts over midnight. */
function isWithin(now: number, {start_minutes: start, end_minutes: end}: AutoReplyRule) {
  if (start == null || end == null) return true
  return start <= end ? start <= now && now < end : now >= start || now < end
}
