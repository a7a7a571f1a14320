import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/reports/attendance': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/reports/attendance',
    screen: async () => (await import('#/features/reports/AttendanceReportScreen')).AttendanceReportScreen,
  }),
]
