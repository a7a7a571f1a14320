/*
 * Registers three lazily loaded pages for the import: the file, the mapping of its columns and the
 * review. The merged `Pages` interface gives each path its argument type, which has to agree with
 * what the route's `read` takes out.
 */
import type {ImportedFile} from '#/features/student-import/StudentImportMappingScreen'
import {route} from '#/shell/router/Route'
import {argumentsWith, textIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/student-import': undefined
    '/supervisor/student-import/mapping': ImportedFile
    '/supervisor/student-import/review': string
  }
}

export const routes = [
  route({
    path: '/supervisor/student-import',
    // The import inside the function loads the screen's module only when the router calls for it.
    screen: async () =>
      (await import('#/features/student-import/StudentImportUploadScreen')).StudentImportUploadScreen,
  }),
  route({
    path: '/supervisor/student-import/mapping',
    screen: async () =>
      (await import('#/features/student-import/StudentImportMappingScreen')).StudentImportMappingScreen,
    read: argumentsWith<ImportedFile & {readonly [name: string]: unknown}>('fileId'),
    without: '/supervisor/student-import',
  }),
  route({
    path: '/supervisor/student-import/review',
    screen: async () =>
      (await import('#/features/student-import/StudentImportReviewScreen')).StudentImportReviewScreen,
    read: textIn,
    without: '/supervisor/students-tab',
    again: 'ids',
  }),
]
