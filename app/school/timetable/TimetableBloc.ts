import type {ScheduleSlotFields} from '#/school/timetable/fragments.generated'
import type {ScheduleSlotCreateInput, ScheduleSlotUpdateInput} from '#/school/timetable/operations.generated'
import {TimetableRepository} from '#/school/timetable/TimetableRepository'
import {changeOrLook} from '#/session/changeOrLook'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** One lesson of a section's week. */
export type ScheduleSlotEntry = ScheduleSlotFields

interface TimetableState {
  readonly slots: readonly ScheduleSlotEntry[]
}

/** The lessons of one section or of several, as a page shows and changes them. */
export class TimetableBloc extends LoadingHolder<TimetableState> {
  constructor(private readonly repository = service(TimetableRepository)) {
    super({slots: []})
  }

  loadSectionTimetable(sectionId: string, termId: string | undefined) {
    return this.loadTimetableSlots([sectionId], termId)
  }

  loadTimetableSlots(sectionIds: readonly string[], termId: string | undefined) {
    const ofWhom = JSON.stringify([sectionIds, termId])
    return this.load('slots', () => this.repository.loadSlots(sectionIds, {termId}), ofWhom)
  }

  createScheduleSlot(slot: ScheduleSlotCreateInput) {
    const {section_id, term_id, day_of_week, slot_number, subject_id} = slot
    const isMade = async () => {
      const day = {termId: term_id, day: day_of_week}
      const ofDay = await this.repository.loadSectionSlots(section_id, day)
      return ofDay.some(found => found.slot_number === slot_number && found.subject_id === subject_id)
    }
    return this.change(() => changeOrLook(() => this.repository.createSlot(slot), isMade), 'slots')
  }

  /** `clear_teacher` and `clear_room` take away what the slot has. */
  updateScheduleSlot(slot: ScheduleSlotUpdateInput) {
    return this.change(() => this.repository.updateSlot(slot), 'slots')
  }

  deleteScheduleSlot(id: string) {
    return this.remove(() => this.repository.deleteSlot(id), 'slots')
  }
}
