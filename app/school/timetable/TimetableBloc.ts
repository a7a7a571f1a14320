import {AcademicRepository} from '#/school/academic/AcademicRepository'
import type {ScheduleSlotFields} from '#/school/timetable/fragments.generated'
import type {ScheduleSlotCreateInput, ScheduleSlotUpdateInput} from '#/school/timetable/operations.generated'
import {TimetableRepository} from '#/school/timetable/TimetableRepository'
import {AppException} from '#/session/AppException'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {LoadingHolder} from '#/state/LoadingHolder'
import {sideBySide} from '#/state/sideBySide'

/** One lesson of a section's week. */
export type ScheduleSlotEntry = ScheduleSlotFields

interface TimetableState {
  readonly slots: readonly ScheduleSlotEntry[]
}

/** The forms that load this are about a teacher’s classes: the failure says that the lessons are missing. */
function failWithLessons(error: unknown): never {
  throw new AppException(translate('classLinks.lessonsFailed', {problem: userFacingErrorText(error)}))
}

/** The lessons of one section or of several, as a page shows and changes them. */
export class TimetableBloc extends LoadingHolder<TimetableState> {
  constructor(
    private readonly repository = service(TimetableRepository),
    private readonly academic = service(AcademicRepository),
  ) {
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

  /** A section's lessons of these subjects, from the present term of the year on. */
  async listComingLessons(sectionId: string, yearId: string, subjectIds: readonly string[]) {
    const [slots, terms] = await Promise.all([
      this.listSectionSlots(sectionId, undefined),
      this.academic.loadTermsForYear(yearId),
    ]).catch(failWithLessons)
    const since = terms.find(({is_current}) => is_current)?.start_date ?? ''
    const isComing = (termId: string) =>
      terms.some(({id, start_date}) => id === termId && start_date >= since)
    return slots.filter(({term_id, subject_id}) => isComing(term_id) && subjectIds.includes(subject_id))
  }

  /** Gives these lessons to a teacher; to nobody without an id. */
  setTeacher(slots: readonly ScheduleSlotEntry[], teacherId: string | undefined) {
    const teacher = teacherId ? {teacher_user_id: teacherId} : {clear_teacher: true}
    const update = ({id}: ScheduleSlotEntry) => this.repository.updateSlot({id, ...teacher})
    return this.change(() => sideBySide(slots, update).catch(failWithLessons), 'slots')
  }

  createScheduleSlot(slot: ScheduleSlotCreateInput) {
    return this.change(() => this.repository.createSlot(slot), 'slots')
  }

  /** `clear_teacher` and `clear_room` empty the slot's fields. */
  updateScheduleSlot(slot: ScheduleSlotUpdateInput) {
    return this.change(() => this.repository.updateSlot(slot), 'slots')
  }

  deleteScheduleSlot(id: string) {
    return this.remove(() => this.repository.deleteSlot(id), 'slots')
  }
}
