import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

interface ShownSection {
  readonly sectionId?: string | undefined
  readonly sectionName?: string | undefined
  readonly termId?: string | undefined
}

declare module '#/shell/router/Pages' {
  interface Pages {
    '/calendar/unified': ShownSection | undefined
    '/supervisor/calendar': undefined
    '/supervisor/calendar/holidays': undefined
    '/teacher/calendar': undefined
  }
}

const tab = async () => (await import('#/features/calendar/CalendarTabPage')).CalendarTabPage

export const routes = [
  route({
    path: '/calendar/unified',
    screen: async () => (await import('#/features/calendar/SchoolCalendarScreen')).SchoolCalendarScreen,
    read: extra => recordIn<ShownSection>(extra),
  }),
  route({path: '/supervisor/calendar', screen: tab}),
  route({
    path: '/supervisor/calendar/holidays',
    screen: async () => (await import('#/features/calendar/HolidaysScreen')).HolidaysScreen,
  }),
  route({path: '/teacher/calendar', screen: tab}),
]
