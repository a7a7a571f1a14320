import type {UserFormExtra} from '#/features/user-form/userFormArguments'
import {findStudent} from '#/school/students/findStudent'
import type {StudentSummary} from '#/school/students/records'
import {findUser} from '#/school/users/findUser'
import type {SchoolUserRecord} from '#/school/users/records'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/users/create': UserFormExtra | undefined
    '/supervisor/users/edit': SchoolUserRecord
    '/supervisor/students/create': undefined
    '/supervisor/students/edit': StudentSummary
  }
}

export const routes = [
  route({
    path: '/supervisor/users/create',
    screen: async () => (await import('#/features/user-form/AddUserScreen')).AddUserScreen,
    read: extra => extra as UserFormExtra | undefined,
    again: async ({initialRole}) => initialRole,
  }),
  route({
    path: '/supervisor/users/edit',
    screen: async () => (await import('#/features/user-form/EditUserScreen')).EditUserScreen,
    read: recordIn<SchoolUserRecord>,
    without: '/supervisor/users/create',
    again: findUser,
  }),
  route({
    path: '/supervisor/students/create',
    screen: async () => (await import('#/features/user-form/AddUserScreen')).AddStudentScreen,
  }),
  route({
    path: '/supervisor/students/edit',
    screen: async () => (await import('#/features/user-form/EditStudentScreen')).EditStudentScreen,
    read: recordIn<StudentSummary>,
    without: '/supervisor/students/create',
    again: findStudent,
  }),
]
