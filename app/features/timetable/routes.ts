import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'
import {route} from '#/shell/router/Route'
import {argumentsWith, recordIn} from '#/shell/router/readExtra'

/** The section; without one, all sections of the signed-in teacher. */
interface TimetableExtra {
  readonly sectionId?: string | undefined
  readonly sectionName?: string | undefined
  readonly gradeId?: string | undefined
  readonly termId?: string | undefined
}

export interface SlotFormExtra extends TimetableExtra {
  readonly sectionId: string
  /** The lesson to change; without it, one is added. */
  readonly slot?: ScheduleSlotEntry
  /** The day of the new lesson. */
  readonly day?: string
  readonly slotNumber?: number
}

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/timetable': TimetableExtra | undefined
    '/supervisor/timetable/slot': SlotFormExtra
    /** The term whose lessons can give the schedule its times, or take them; the present one without it. */
    '/supervisor/timetable/periods': {readonly termId?: string | undefined} | undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/timetable',
    screen: async () => (await import('#/features/timetable/TimetableScreen')).TimetableScreen,
    read: extra => recordIn<TimetableExtra>(extra),
  }),
  route({
    path: '/supervisor/timetable/slot',
    screen: async () => (await import('#/features/timetable/ScheduleSlotForm')).ScheduleSlotForm,
    read: argumentsWith<SlotFormExtra & {readonly [name: string]: unknown}>('sectionId'),
    without: '/supervisor/timetable',
  }),
  route({
    path: '/supervisor/timetable/periods',
    screen: async () =>
      (await import('#/features/timetable/BellScheduleEditorScreen')).BellScheduleEditorScreen,
    read: extra => recordIn<{termId?: string}>(extra),
  }),
]
