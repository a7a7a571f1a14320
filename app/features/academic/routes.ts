import type {AcademicYearInfo} from '#/school/academic/records'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/academic-config': undefined
    '/supervisor/academic-config/years': undefined
    '/supervisor/academic-config/terms': undefined
    '/supervisor/academic-config/grades': undefined
    '/supervisor/academic-config/sections': undefined
    '/supervisor/academic-config/rollover': Pick<AcademicYearInfo, 'id'>
  }
}

export const routes = [
  route({
    path: '/supervisor/academic-config',
    screen: async () => (await import('#/features/academic/AcademicConfigHubScreen')).AcademicConfigHubScreen,
  }),
  route({
    path: '/supervisor/academic-config/years',
    screen: async () => (await import('#/features/academic/AcademicYearsScreen')).AcademicYearsScreen,
  }),
  route({
    path: '/supervisor/academic-config/terms',
    screen: async () => (await import('#/features/academic/TermsScreen')).TermsScreen,
  }),
  route({
    path: '/supervisor/academic-config/grades',
    screen: async () => (await import('#/features/academic/GradesScreen')).GradesScreen,
  }),
  route({
    path: '/supervisor/academic-config/sections',
    screen: async () => (await import('#/features/academic/SectionsScreen')).SectionsScreen,
  }),
  route({
    path: '/supervisor/academic-config/rollover',
    screen: async () =>
      (await import('#/features/academic/AcademicYearRolloverScreen')).AcademicYearRolloverScreen,
    // Also opened by its address: ?year=<id>
    read: (extra, query) => recordIn<Pick<AcademicYearInfo, 'id'>>(extra) ?? yearIn(query),
    without: '/supervisor/academic-config/years',
    again: 'ids',
  }),
]

function yearIn(query: URLSearchParams): Pick<AcademicYearInfo, 'id'> | undefined {
  const id = query.get('year')
  return id ? {id} : undefined
}
