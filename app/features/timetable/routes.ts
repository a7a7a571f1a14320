import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    /** The term whose lessons the schedule can be taken from, or given to; the present one without it. */
    '/supervisor/timetable/periods': {readonly termId?: string | undefined} | undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/timetable/periods',
    screen: async () =>
      (await import('#/features/timetable/BellScheduleEditorScreen')).BellScheduleEditorScreen,
    read: extra => recordIn<{termId?: string}>(extra),
  }),
]
