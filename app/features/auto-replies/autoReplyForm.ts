import type {AutoReplyRuleRecord} from '#/features/auto-replies/AutoReplyRulesRepository'

/** A rule as it is being filled in. */
export interface AutoReplyForm {
  readonly onHolidays: boolean
  /** 0 is Sunday. They are kept while the rule is for holidays. */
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

/** One time alone says nothing. An end before its start is that of the next day. */
export const hasHalfOfTimes = ({start, end}: AutoReplyForm): boolean => (start === null) !== (end === null)

/** Only what is filled in: without times it is for the whole day, without a text of its own the usual one is sent. */
export function ruleValues({onHolidays, days, start, end, message}: AutoReplyForm) {
  return {
    on_holidays: onHolidays,
    weekdays: [...days].sort(),
    ...(start !== null && {start_minutes: start}),
    ...(end !== null && {end_minutes: end}),
    ...(message.trim() && {message: message.trim()}),
  }
}

/** `ruleValues` for a rule that is there already: what is empty now is emptied. */
export const ruleChange = (form: AutoReplyForm) => ({
  ...ruleValues(form),
  ...(form.start === null && {clear_time_range: true}),
  ...(form.message.trim() === '' && {clear_message: true}),
})
