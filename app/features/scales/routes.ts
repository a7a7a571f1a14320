import type {DescriptiveScaleTemplateItem} from '#/school/scales/records'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/descriptive-scales': undefined
    '/supervisor/descriptive-scales/create': undefined
    '/supervisor/descriptive-scales/edit': DescriptiveScaleTemplateItem
  }
}

const editor = async () =>
  (await import('#/features/scales/DescriptiveScaleEditorScreen')).DescriptiveScaleEditorScreen

export const routes = [
  route({
    path: '/supervisor/descriptive-scales',
    screen: async () => (await import('#/features/scales/DescriptiveScalesScreen')).DescriptiveScalesScreen,
  }),
  route({path: '/supervisor/descriptive-scales/create', screen: editor}),
  route({
    path: '/supervisor/descriptive-scales/edit',
    screen: editor,
    read: recordIn,
    without: '/supervisor/descriptive-scales',
  }),
]
