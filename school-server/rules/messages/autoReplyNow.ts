import {addDays, weekdayOf} from '../../service/Clock'
import type {School} from '../../service/School'
import type {AutoReplyRule} from '../../service/schema.generated'

/** The rule by which the school replies automatically at this moment, if any. */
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
    const day = beginOf(rule, now, today)
    return !!day && (rule.weekdays.length === 0 || rule.weekdays.includes(weekdayOf(day)))
  })
}

/** The day on which a rule's present hours have begun. Hours that end before they begin last over midnight. */
function beginOf({start_minutes: start, end_minutes: end}: AutoReplyRule, now: number, today: string) {
  if (start == null || end == null) return today
  if (start <= end) return start <= now && now < end ? today : undefined
  if (now >= start) return today
  return now < end ? addDays(today, -1) : undefined
}
