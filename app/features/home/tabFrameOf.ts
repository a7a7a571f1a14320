import {homeOfTab} from '#/features/home/homeOfTab'
import type {Route} from '#/shell/router/Route'

const frames = {
  supervisor: async () => (await import('#/features/home/MainNavigationScaffold')).MainNavigationScaffold,
  teacher: async () => (await import('#/features/home/TeacherNavigationScaffold')).TeacherNavigationScaffold,
}

/** The frame around a home's tabs; undefined for every other page. */
export function tabFrameOf(path: string): Route['frame'] {
  const home = homeOfTab(path)
  return home && frames[home]
}
