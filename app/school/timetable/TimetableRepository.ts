import type {DayOfWeek} from '#/api/types.generated'
import {parseBellSchedule} from '#/school/timetable/bellSchedule'
import * as operations from '#/school/timetable/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

interface SlotFilter {
  readonly termId: string | undefined
  readonly day?: DayOfWeek
}

/** The lessons of the school's sections, and when its bells ring, on the server. */
export class TimetableRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** A section's lessons of one term, or of all; of the whole week, or of one day. */
  loadSectionSlots(section_id: string, {termId, day}: SlotFilter) {
    const filter = {section_id, term_id: termId, day_of_week: day}
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.scheduleSlotList, {input: {filter, ...page}}),
    )
  }

  /** One section after the other, as they were given. */
  async loadSlots(sectionIds: readonly string[], filter: SlotFilter) {
    const bySection = await Promise.all(sectionIds.map(id => this.loadSectionSlots(id, filter)))
    return bySection.flat()
  }

  createSlot(input: operations.ScheduleSlotCreateInput) {
    return this.api.runGraphQLMutation(operations.scheduleSlotCreate, {input})
  }

  updateSlot(input: operations.ScheduleSlotUpdateInput) {
    return this.api.runGraphQLMutation(operations.scheduleSlotUpdate, {input})
  }

  deleteSlot(id: string) {
    return this.api.runGraphQLMutation(operations.scheduleSlotDelete, {id})
  }

  /** The times of the term's lessons; an empty schedule when there are none. The times may contradict each other. */
  async suggestBellSchedule(term_id: string) {
    const suggested = await this.api.runGraphQLQuery(operations.schoolPeriodScheduleSuggestion, {term_id})
    return parseBellSchedule(suggested, {isChecked: false})
  }

  saveBellSchedule(input: operations.SchoolPeriodScheduleSetInput) {
    return this.api.runGraphQLMutation(operations.schoolPeriodScheduleSet, {input})
  }
}
