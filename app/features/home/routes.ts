import {route} from '#/shell/router/Route'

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
