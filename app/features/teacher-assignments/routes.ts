import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/teacher-assignments': undefined
    '/supervisor/teacher-assignments/create': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/teacher-assignments',
    screen: async () =>
      (await import('#/features/teacher-assignments/TeacherAssignmentsScreen')).TeacherAssignmentsScreen,
  }),
  route({
    path: '/supervisor/teacher-assignments/create',
    screen: async () =>
      (await import('#/features/teacher-assignments/AddTeacherAssignmentScreen')).AddTeacherAssignmentScreen,
  }),
]
