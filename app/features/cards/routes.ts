import {findStudent} from '#/school/students/findStudent'
import type {StudentSummary} from '#/school/students/records'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/attendance-gate': undefined
    '/supervisor/students/cards': StudentSummary
  }
}

export const routes = [
  route({
    path: '/supervisor/attendance-gate',
    screen: async () => (await import('#/features/cards/GateAttendanceScreen')).GateAttendanceScreen,
  }),
  route({
    path: '/supervisor/students/cards',
    screen: async () => (await import('#/features/cards/StudentCardsScreen')).StudentCardsScreen,
    read: recordIn<StudentSummary>,
    without: '/supervisor/students-tab',
    again: findStudent,
  }),
]
