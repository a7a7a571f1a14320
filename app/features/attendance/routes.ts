import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/attendance/batch': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/attendance/batch',
    screen: async () => (await import('#/features/attendance/MarkAttendanceScreen')).MarkAttendanceScreen,
  }),
]
