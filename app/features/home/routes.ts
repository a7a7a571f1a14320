import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/home': undefined
    '/supervisor/settings-tab': undefined
    '/teacher/home': undefined
    '/teacher/settings-tab': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/home',
    screen: async () => (await import('#/features/home/SupervisorHomeTab')).SupervisorHomeTab,
  }),
  route({
    path: '/supervisor/settings-tab',
    screen: async () => (await import('#/features/home/SupervisorSettingsTab')).SupervisorSettingsTab,
  }),
  route({
    path: '/teacher/home',
    screen: async () => (await import('#/features/home/TeacherHomePage')).TeacherHomePage,
  }),
  route({
    path: '/teacher/settings-tab',
    screen: async () => (await import('#/features/home/TeacherSettingsTab')).TeacherSettingsTab,
  }),
]
