import type {TabShell} from '#/shell/router/Route'

const supervisor: TabShell = {
  name: 'supervisor',
  frame: async () => (await import('#/features/home/MainNavigationScaffold')).MainNavigationScaffold,
}
const teacher: TabShell = {
  name: 'teacher',
  frame: async () => (await import('#/features/home/TeacherNavigationScaffold')).TeacherNavigationScaffold,
}

const shells: ReadonlyMap<string, TabShell> = new Map([
  ['/supervisor/home', supervisor],
  ['/supervisor/calendar', supervisor],
  ['/supervisor/contact', supervisor],
  ['/supervisor/settings-tab', supervisor],
  ['/supervisor/bus-tab', supervisor],
  ['/teacher/home', teacher],
  ['/teacher/calendar', teacher],
  ['/teacher/contact', teacher],
  ['/teacher/settings-tab', teacher],
])

/** The home that a location is a tab of, whichever feature shows the tab's page. */
export const tabShellOf = (path: string): TabShell | undefined => shells.get(path)
