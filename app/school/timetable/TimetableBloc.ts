import type {ScheduleSlotFields} from '#/school/timetable/fragments.generated'
import type {ScheduleSlotCreateInput, ScheduleSlotUpdateInput} from '#/school/timetable/operations.generated'
import {TimetableRepository} from '#/school/timetable/TimetableRepository'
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

  listSectionSlots(sectionId: string, termId: string | undefined) {
    return this.repository.loadSectionSlots(sectionId, {termId})
  }

  createScheduleSlot(slot: ScheduleSlotCreateInput) {
    return this.change(() => this.repository.createSlot(slot), 'slots')
  }

  /** `clear_teacher` and `clear_room` take away what the slot has. */
  updateScheduleSlot(slot: ScheduleSlotUpdateInput) {
    return this.change(() => this.repository.updateSlot(slot), 'slots')
  }

  deleteScheduleSlot(id: string) {
    return this.remove(() => this.repository.deleteSlot(id), 'slots')
  }
}
