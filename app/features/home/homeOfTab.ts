const homes: ReadonlyMap<string, 'supervisor' | 'teacher'> = new Map([
  ['/supervisor/home', 'supervisor'],
  ['/supervisor/calendar', 'supervisor'],
  ['/supervisor/contact', 'supervisor'],
  ['/supervisor/settings-tab', 'supervisor'],
  ['/supervisor/bus-tab', 'supervisor'],
  ['/teacher/home', 'teacher'],
  ['/teacher/calendar', 'teacher'],
  ['/teacher/contact', 'teacher'],
  ['/teacher/settings-tab', 'teacher'],
])

/** The home of a tab, whichever feature has the tab's page. */
export const homeOfTab = (path: string) => homes.get(path)
