import type {StudentEditRequest} from '#/features/edit-requests/records'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/student-update-requests': undefined
    '/supervisor/student-update-requests/detail': StudentEditRequest
  }
}

export const routes = [
  route({
    path: '/supervisor/student-update-requests',
    screen: async () =>
      (await import('#/features/edit-requests/StudentEditRequestsScreen')).StudentEditRequestsScreen,
  }),
  route({
    path: '/supervisor/student-update-requests/detail',
    screen: async () =>
      (await import('#/features/edit-requests/StudentEditRequestDetailScreen'))
        .StudentEditRequestDetailScreen,
    read: extra => recordIn<StudentEditRequest>(extra),
    without: '/supervisor/students-tab',
  }),
]
