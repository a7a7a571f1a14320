import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

type Texts<Name extends string> = {readonly [name in Name]?: string | undefined}

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/grade-entry':
      | Texts<
          | 'subjectId'
          | 'subjectName'
          | 'sectionId'
          | 'sectionName'
          | 'termId'
          | 'assessmentId'
          | 'seriesId'
          | 'day'
        >
      | undefined
    '/supervisor/grade-summary': Texts<'studentUserId' | 'subjectId' | 'termId'> | undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/grade-entry',
    screen: async () => (await import('#/features/grade-entry/GradeEntryScreen')).GradeEntryScreen,
    read: recordIn,
    again: 'ids',
  }),
  route({
    path: '/supervisor/grade-summary',
    screen: async () => (await import('#/features/grade-entry/GradeSummaryScreen')).GradeSummaryScreen,
    read: (extra, query) => recordIn(extra) ?? Object.fromEntries(query),
  }),
]
