import {checkTimes} from '../checkTimes'
import {by, page} from '../lists'
import type {Rules} from '../Rules'
import {conflict} from '../refusals'
import type {School} from '../School'
import type {ScheduleSlot} from '../schema.generated'

export const rules: Rules = {
  queries: {
    scheduleSlotList(call, {input}) {
      call.requirePermission('SCHEDULE_VIEW', 'SCHEDULE_MANAGE')
      return page(call.school.ScheduleSlot.where(input.filter), input, by('slot_number'))
    },
  },

  mutations: {
    scheduleSlotCreate(call, {input}) {
      call.requirePermission('SCHEDULE_MANAGE')
      const {school} = call
      checkLesson(school, {id: '', ...input})
      return school.ScheduleSlot.add(input)
    },

    scheduleSlotUpdate(call, {input}) {
      call.requirePermission('SCHEDULE_MANAGE')
      const {school} = call
      const slot = school.ScheduleSlot.get(input.id)
      checkLesson(school, {
        id: slot.id,
        section_id: slot.section_id,
        term_id: slot.term_id,
        subject_id: input.subject_id ?? slot.subject_id,
        day_of_week: input.day_of_week ?? slot.day_of_week,
        slot_number: input.slot_number ?? slot.slot_number,
        start_time: input.start_time ?? slot.start_time,
        end_time: input.end_time ?? slot.end_time,
      })
      return school.ScheduleSlot.change(slot, {
        ...input,
        ...(input.clear_room && {room: null}),
        ...(input.clear_teacher && {teacher_user_id: null}),
      })
    },

    scheduleSlotDelete(call, {id}) {
      call.requirePermission('SCHEDULE_MANAGE')
      const {ScheduleSlot} = call.school
      return ScheduleSlot.remove(ScheduleSlot.get(id))
    },
  },
}

type Lesson = Pick<
  ScheduleSlot,
  'id' | 'section_id' | 'term_id' | 'subject_id' | 'day_of_week' | 'slot_number' | 'start_time' | 'end_time'
>

function checkLesson(school: School, {id, subject_id, start_time, end_time, ...place}: Lesson) {
  const {section_id, term_id, day_of_week, slot_number} = place
  school.Section.get(section_id)
  school.Term.get(term_id)
  school.Subject.get(subject_id)
  checkTimes(start_time, end_time)
  const taken = school.ScheduleSlot.where({section_id, term_id, day_of_week, slot_number})
  if (taken.some(slot => slot.id !== id)) {
    throw conflict({ar: 'في هذه الحصة درس آخر.', en: 'Another lesson takes this period.'}, 'SLOT_TAKEN')
  }
}
