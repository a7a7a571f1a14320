import {findStudent} from '#/school/students/findStudent'
import type {StudentSummary} from '#/school/students/records'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/students/enrollments': StudentSummary
  }
}

export const routes = [
  route({
    path: '/supervisor/students/enrollments',
    screen: async () =>
      (await import('#/features/enrollments/StudentEnrollmentsScreen')).StudentEnrollmentsScreen,
    read: recordIn<StudentSummary>,
    without: '/supervisor/students-tab',
    again: findStudent,
  }),
]
