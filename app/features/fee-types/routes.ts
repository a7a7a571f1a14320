import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {route} from '#/shell/router/Route'
import {type Ids, recordIn} from '#/shell/router/readExtra'
import {service} from '#/shell/service'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/tuition-templates': undefined
    '/supervisor/tuition-templates/form': TuitionTemplateInfo | undefined
  }
}

async function findFeeType({id}: Ids) {
  const {TuitionRepository} = await import('#/school/finance/TuitionRepository')
  return service(TuitionRepository).getTuitionTemplate(id!)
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
    again: findFeeType,
  }),
]
