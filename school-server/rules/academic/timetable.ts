import type {Call} from '../../service/Call'
import {by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, forbidden} from '../../service/refusals'
import type {School} from '../../service/School'
import type {ScheduleSlot} from '../../service/schema.generated'
import {studentScopeOf} from '../people/scope'
import {checkTimes} from './times'

export const rules: Rules = {
  queries: {
    scheduleSlotList(call, {input}) {
      call.requirePermission('SCHEDULE_VIEW')
      const sections = sectionsOf(call)
      const slots = call.school.ScheduleSlot.where(input.filter)
      return page(
        slots.filter(({section_id}) => sections.has(section_id)),
        input,
        by('slot_number'),
      )
    },
  },

  mutations: {
    scheduleSlotCreate(call, {input}) {
      const {school} = call
      requireWeekOf(call, input.section_id)
      checkLesson(school, {id: '', ...input})
      return school.ScheduleSlot.add(input)
    },

    scheduleSlotUpdate(call, {input}) {
      const {school} = call
      const slot = school.ScheduleSlot.get(input.id)
      requireWeekOf(call, slot.section_id)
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
      const {ScheduleSlot} = call.school
      const slot = ScheduleSlot.get(id)
      requireWeekOf(call, slot.section_id)
      return ScheduleSlot.remove(slot)
    },
  },
}

/** The sections whose week the caller may see: teachers have those in which they teach. */
function sectionsOf(call: Call): ReadonlySet<string> {
  const isTheirs = studentScopeOf(call)
  const sections = call.school.Section.all.filter(({id, grade_id}) => isTheirs({grade_id, section_id: id}))
  return new Set(sections.map(({id}) => id))
}

function requireWeekOf(call: Call, section_id: string) {
  call.requirePermission('SCHEDULE_MANAGE')
  if (!sectionsOf(call).has(call.school.Section.get(section_id).id)) throw forbidden()
}

type Lesson = Pick<
  ScheduleSlot,
  'id' | 'section_id' | 'term_id' | 'subject_id' | 'day_of_week' | 'slot_number' | 'start_time' | 'end_time'
>

function checkLesson(school: School, {id, subject_id, start_time, end_time, ...place}: Lesson) {
  const {section_id, term_id, day_of_week, slot_number} = place
  school.Term.get(term_id)
  school.Subject.get(subject_id)
  checkTimes(start_time, end_time)
  const taken = school.ScheduleSlot.where({section_id, term_id, day_of_week, slot_number})
  if (taken.some(slot => slot.id !== id)) {
    throw conflict({ar: 'هذه الحصة مشغولة.', en: 'Another lesson takes this period.'}, 'SLOT_TAKEN')
  }
}
