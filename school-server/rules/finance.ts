import type {Rules} from '../Rules'
import {invalid} from '../refusals'

export const rules: Rules = {
  mutations: {
    tuitionReminderFrequencySet(call, {input: {frequency_days}}) {
      call.requirePermission('TUITION_MANAGE')
      if (frequency_days < 0 || frequency_days > 365) throw invalid('frequency_days', notAYear)
      const {School, settings} = call.school
      return School.change(settings, {overdue_reminder_frequency_days: frequency_days})
    },
  },
}

const notAYear = {ar: 'أدخل عدد أيام من 0 إلى 365', en: 'Enter a number of days between 0 and 365'}
