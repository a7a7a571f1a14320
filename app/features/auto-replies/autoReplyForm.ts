import type {AutoReplyRuleRecord} from '#/features/auto-replies/AutoReplyRulesRepository'

/** The fields of the form for a rule. */
export interface AutoReplyForm {
  readonly onHolidays: boolean
  /** 0 is Sunday. The days are kept while the rule is for holidays. */
  readonly days: readonly number[]
  readonly start: number | null
  readonly end: number | null
  readonly message: string
}

const everyDay = [0, 1, 2, 3, 4, 5, 6]

export const formOf = (rule?: AutoReplyRuleRecord): AutoReplyForm => ({
  onHolidays: rule?.on_holidays ?? false,
  days: rule && rule.weekdays.length > 0 ? rule.weekdays : everyDay,
  start: rule?.start_minutes ?? null,
  end: rule?.end_minutes ?? null,
  message: rule?.message ?? '',
})

export const withDay = (form: AutoReplyForm, day: number): AutoReplyForm => ({
  ...form,
  days: form.days.includes(day) ? form.days.filter(other => other !== day) : [...form.days, day],
})

export const lacksDays = ({onHolidays, days}: AutoReplyForm): boolean => !onHolidays && days.length === 0

/** One time without the other is not enough. An end before the start is on the next day. */
export const hasHalfOfTimes = ({start, end}: AutoReplyForm): boolean => (start === null) !== (end === null)

/** Without times the rule is for the whole day; without a text, the usual one is sent. */
export function ruleValues({onHolidays, days, start, end, message}: AutoReplyForm) {
  return {
    on_holidays: onHolidays,
    weekdays: [...days].sort(),
    ...(start !== null && {start_minutes: start}),
    ...(end !== null && {end_minutes: end}),
    ...(message.trim() && {message: message.trim()}),
  }
}

/** `ruleValues` for a change of a rule: empty fields are emptied. */
export const ruleChange = (form: AutoReplyForm) => ({
  ...ruleValues(form),
  ...(form.start === null && {clear_time_range: true}),
  ...(form.message.trim() === '' && {clear_message: true}),
})
