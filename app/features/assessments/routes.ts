import type {CopySource} from '#/features/assessments/AssessmentCopyCubit'
import {route} from '#/shell/router/Route'
import {argumentsWith, recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/assessment-categories': undefined
    '/supervisor/assessments':
      | {readonly subjectId?: string | undefined; readonly termId?: string | undefined}
      | undefined
    '/supervisor/assessments/copy': CopySource
  }
}

export const routes = [
  route({
    path: '/supervisor/assessment-categories',
    screen: async () =>
      (await import('#/features/assessments/AssessmentCategoriesScreen')).AssessmentCategoriesScreen,
  }),
  route({
    path: '/supervisor/assessments',
    screen: async () => (await import('#/features/assessments/AssessmentsScreen')).AssessmentsScreen,
    read: recordIn,
    again: 'ids',
  }),
  route({
    path: '/supervisor/assessments/copy',
    screen: async () => (await import('#/features/assessments/AssessmentCopyScreen')).AssessmentCopyScreen,
    read: argumentsWith('subjectId', 'termId'),
    without: '/supervisor/assessment-categories',
    again: 'ids',
  }),
]
