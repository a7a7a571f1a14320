import {findUser} from '#/school/users/findUser'
import type {SchoolUserRecord} from '#/school/users/records'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/staff-tab': undefined
    '/supervisor/users/detail': SchoolUserRecord
  }
}

export const routes = [
  route({
    path: '/supervisor/staff-tab',
    screen: async () => (await import('#/features/users/StaffTabPage')).StaffTabPage,
  }),
  route({
    path: '/supervisor/users/detail',
    screen: async () => (await import('#/features/users/UserDetailScreen')).UserDetailScreen,
    read: recordIn<SchoolUserRecord>,
    without: '/supervisor/staff-tab',
    again: findUser,
  }),
]
