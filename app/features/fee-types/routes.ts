import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/tuition-templates': undefined
    '/supervisor/tuition-templates/form': TuitionTemplateInfo | undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/tuition-templates',
    screen: async () => (await import('#/features/fee-types/FeeTypesScreen')).FeeTypesScreen,
  }),
  route({
    path: '/supervisor/tuition-templates/form',
    screen: async () => (await import('#/features/fee-types/FeeTypeFormScreen')).FeeTypeFormScreen,
    read: extra => recordIn<TuitionTemplateInfo>(extra),
  }),
]
