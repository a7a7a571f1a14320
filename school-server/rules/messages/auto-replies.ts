import type {Call} from '../../service/Call'
import {by} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {invalid} from '../../service/refusals'

/** Automatic replies to parents while nobody is at the school. */
export const rules: Rules = {
  queries: {
    autoReplyRuleList: call => [...rulesOf(call).all].sort(by('sort_order')),
  },

  mutations: {
    autoReplyRuleCreate(call, {input}) {
      const AutoReplyRule = rulesOf(call)
      checkTimes(input)
      return AutoReplyRule.add({
        ...input,
        is_active: input.is_active ?? true,
        on_holidays: input.on_holidays ?? false,
        weekdays: [...(input.weekdays ?? [])],
        sort_order: (AutoReplyRule.all.at(-1)?.sort_order ?? 0) + 1,
      })
    },

    autoReplyRuleUpdate(call, {input}) {
      const AutoReplyRule = rulesOf(call)
      const rule = AutoReplyRule.get(input.id)
      const {clear_time_range, clear_message, ...change} = input
      checkTimes(change)
      return AutoReplyRule.change(rule, {
        ...change,
        ...(clear_time_range && {start_minutes: null, end_minutes: null}),
        ...(clear_message && {message: null}),
      })
    },

    autoReplyRuleDelete(call, {id}) {
      const AutoReplyRule = rulesOf(call)
      AutoReplyRule.remove(AutoReplyRule.get(id))
      return true
    },
  },

  sample({full: {AutoReplyRule, settings}}) {
    const weekend = settings.weekend_days ?? []
    AutoReplyRule.add({
      weekdays: [0, 1, 2, 3, 4, 5, 6].filter(day => !weekend.includes(day)),
      start_minutes: 15 * 60,
      end_minutes: 7 * 60,
      is_active: true,
      sort_order: 1,
    })
    AutoReplyRule.add({
      weekdays: weekend,
      message: 'المدرسة مغلقة في عطلة نهاية الأسبوع. سنرد عليك في أول يوم دوام.',
      is_active: true,
      sort_order: 2,
    })
    AutoReplyRule.add({on_holidays: true, message: 'كل عام وأنتم بخير! نعود بعد العطلة.', sort_order: 3})
  },
}

function rulesOf(call: Call) {
  call.requirePermission('SCHOOL_SETTINGS')
  return call.school.AutoReplyRule
}

interface Times {
  readonly start_minutes?: number | null
  readonly end_minutes?: number | null
}

function checkTimes({start_minutes, end_minutes}: Times) {
  const isPair = (start_minutes == null) === (end_minutes == null)
  const isInDay = [start_minutes, end_minutes].every(time => time == null || (time >= 0 && time < 24 * 60))
  if (!isPair || !isInDay)
    throw invalid('start_minutes', {ar: 'حدّد وقت البداية ووقت النهاية', en: 'Give a start and an end'})
}
