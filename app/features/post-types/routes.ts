import type {SubtypesOf} from '#/features/post-types/CustomPostSubtypesScreen'
import {route} from '#/shell/router/Route'
import {argumentsWith} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/post-type-settings': undefined
    '/supervisor/custom-post-types': undefined
    '/supervisor/custom-post-types/subtypes': SubtypesOf
  }
}

export const routes = [
  route({
    path: '/supervisor/post-type-settings',
    screen: async () => (await import('#/features/post-types/PostTypeSettingsScreen')).PostTypeSettingsScreen,
  }),
  route({
    path: '/supervisor/custom-post-types',
    screen: async () => (await import('#/features/post-types/CustomPostTypesScreen')).CustomPostTypesScreen,
  }),
  route({
    path: '/supervisor/custom-post-types/subtypes',
    screen: async () =>
      (await import('#/features/post-types/CustomPostSubtypesScreen')).CustomPostSubtypesScreen,
    read: argumentsWith<{readonly [name: string]: unknown} & SubtypesOf>('typeId'),
    without: '/supervisor/custom-post-types',
    again: 'ids',
  }),
]
