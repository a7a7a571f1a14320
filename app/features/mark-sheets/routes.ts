import {findStudentName} from '#/school/students/findStudent'
import {route} from '#/shell/router/Route'
import {argumentsWith} from '#/shell/router/readExtra'

type MarkSheetArguments = {
  readonly studentUserId: string
  readonly studentName?: string | undefined
  /** The present term without it; also the whole year. */
  readonly termId?: string | undefined
}

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/reports/marks': undefined
    '/supervisor/students/mark-sheet': MarkSheetArguments
  }
}

export const routes = [
  route({
    path: '/supervisor/reports/marks',
    screen: async () => (await import('#/features/mark-sheets/MarksReportScreen')).MarksReportScreen,
  }),
  route({
    path: '/supervisor/students/mark-sheet',
    screen: async () => (await import('#/features/mark-sheets/MarkSheetScreen')).MarkSheetScreen,
    read: argumentsWith('studentUserId'),
    without: '/supervisor/students-tab',
    again: findStudentName,
  }),
]
