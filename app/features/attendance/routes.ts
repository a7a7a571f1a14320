import type {AttendanceHistoryExtra} from '#/features/attendance/AttendanceHistoryScreen'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/attendance/batch': undefined
    '/supervisor/attendance/history': AttendanceHistoryExtra | undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/attendance/batch',
    screen: async () => (await import('#/features/attendance/MarkAttendanceScreen')).MarkAttendanceScreen,
  }),
  route({
    path: '/supervisor/attendance/history',
    screen: async () =>
      (await import('#/features/attendance/AttendanceHistoryScreen')).AttendanceHistoryScreen,
    read: extra => recordIn<AttendanceHistoryExtra>(extra),
    again: 'ids',
  }),
]
