import {by, page} from '../lists'
import type {Rules} from '../Rules'

export const rules: Rules = {
  queries: {
    scheduleSlotList(call, {input}) {
      call.requirePermission('SCHEDULE_VIEW', 'SCHEDULE_MANAGE')
      return page(call.school.ScheduleSlot.where(input.filter), input, by('slot_number'))
    },
  },
}
