import type {StudentsListExtra} from '#/features/students/StudentsListScreen'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/students': StudentsListExtra | undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/students',
    screen: async () => (await import('#/features/students/StudentsListScreen')).StudentsListScreen,
    read: recordIn<StudentsListExtra>,
  }),
]
