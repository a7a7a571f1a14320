import {by} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {SchoolPeriod, SchoolPeriodSchedule} from '../../service/schema.generated'
import {checkTimes} from './times'

const mostPeriods = 20

export const rules: Rules = {
  queries: {
    /** The times at which most of the term's lessons are given already. */
    schoolPeriodScheduleSuggestion({school}, {term_id}) {
      const slots = school.ScheduleSlot.where({term_id})
      const numbers = [...new Set(slots.map(slot => slot.slot_number))].sort((one, other) => one - other)
      if (numbers.length === 0) return null
      const periods = numbers.map(number => {
        const times = slots.filter(slot => slot.slot_number === number)
        return {
          number,
          start_time: mostFrequent(times, 'start_time'),
          end_time: mostFrequent(times, 'end_time'),
        }
      })
      return {periods, day_overrides: []}
    },
  },

  mutations: {
    schoolPeriodScheduleSet(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS', 'SCHEDULE_MANAGE')
      const {school} = call
      const schedule = input.clear
        ? null
        : {periods: input.periods ?? [], day_overrides: input.day_overrides ?? []}
      if (schedule) for (const {periods} of [schedule, ...schedule.day_overrides]) checkPeriods(periods)
      school.School.change(school.settings, {period_schedule: schedule})
      const updated_slot_count =
        schedule && input.apply_to_term_id ? retime(school, input.apply_to_term_id, schedule) : 0
      return {updated_slot_count, school: school.settings}
    },
  },
}

function mostFrequent<Field extends string>(slots: readonly Record<Field, string>[], field: Field): string {
  const times = slots.map(slot => slot[field]).sort()
  const count = (time: string) => times.lastIndexOf(time) - times.indexOf(time)
  return times.reduce((best, time) => (count(time) > count(best) ? time : best))
}

function checkPeriods(periods: readonly SchoolPeriod[]) {
  const ordered = [...periods].sort(by('number'))
  for (const [index, {start_time, end_time}] of ordered.entries()) {
    checkTimes(start_time, end_time)
    if (start_time < (ordered[index - 1]?.end_time ?? '')) {
      throw invalid('periods', {ar: 'تتداخل حصتان', en: 'Two periods overlap'})
    }
  }
  if (periods.length === 0 || periods.length > mostPeriods) {
    throw invalid('periods', {ar: 'اليوم من حصة إلى عشرين حصة', en: 'A day has one to twenty periods'})
  }
}

/** Gives the term's lessons the new times of their periods, and answers how many moved. */
function retime(school: School, term_id: string, {periods, day_overrides}: SchoolPeriodSchedule): number {
  const moved = school.ScheduleSlot.where({term_id}).filter(slot => {
    const ofDay = day_overrides.find(({day_of_week}) => day_of_week === slot.day_of_week)?.periods ?? periods
    const period = ofDay.find(({number}) => number === slot.slot_number)
    if (!period || (period.start_time === slot.start_time && period.end_time === slot.end_time)) return false
    school.ScheduleSlot.change(slot, {start_time: period.start_time, end_time: period.end_time})
    return true
  })
  return moved.length
}
