import type {FeeTypeInfo} from '#/features/finance/feeTypes'
import type {TuitionPlanInfo} from '#/features/finance/records'
import {route} from '#/shell/router/Route'
import {argumentsWith, recordIn} from '#/shell/router/readExtra'

interface OfStudent {
  readonly academicYearId?: string | undefined
  readonly academicYearName?: string | undefined
  readonly studentUserId?: string | undefined
  readonly studentName?: string | undefined
}

interface NewPlan extends OfStudent {
  readonly templateId?: string | undefined
  readonly templateName?: string | undefined
}

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/tuition-plans': OfStudent | undefined
    '/supervisor/tuition-plans/create': NewPlan | undefined
    '/supervisor/tuition-plans/detail': {readonly planId: string}
    '/supervisor/tuition-plans/edit': TuitionPlanInfo
    '/supervisor/tuition-templates': undefined
    '/supervisor/tuition-templates/form': FeeTypeInfo | undefined
    '/supervisor/tuition-unbilled': undefined
    '/supervisor/finance-summary': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/tuition-plans',
    screen: async () => (await import('#/features/finance/TuitionPlansScreen')).TuitionPlansScreen,
    read: extra => recordIn<OfStudent>(extra),
  }),
  route({
    path: '/supervisor/tuition-plans/create',
    screen: async () => (await import('#/features/finance/TuitionPlanFormScreen')).TuitionPlanCreateScreen,
    read: extra => recordIn<NewPlan>(extra),
  }),
  route({
    path: '/supervisor/tuition-plans/detail',
    screen: async () => (await import('#/features/finance/TuitionPlanDetailScreen')).TuitionPlanDetailScreen,
    read: argumentsWith<{readonly planId: string}>('planId'),
    without: 'notice',
  }),
  route({
    path: '/supervisor/tuition-plans/edit',
    screen: async () => (await import('#/features/finance/TuitionPlanFormScreen')).TuitionPlanEditScreen,
    read: extra => recordIn<TuitionPlanInfo>(extra),
    without: 'notice',
  }),
  route({
    path: '/supervisor/tuition-templates',
    screen: async () => (await import('#/features/finance/FeeTypesScreen')).FeeTypesScreen,
  }),
  route({
    path: '/supervisor/tuition-templates/form',
    screen: async () => (await import('#/features/finance/FeeTypeFormScreen')).FeeTypeFormScreen,
    read: extra => recordIn<FeeTypeInfo>(extra),
  }),
  route({
    path: '/supervisor/tuition-unbilled',
    screen: async () =>
      (await import('#/features/finance/UnbilledEnrollmentsScreen')).UnbilledEnrollmentsScreen,
  }),
  route({
    path: '/supervisor/finance-summary',
    screen: async () => (await import('#/features/finance/FinanceSummaryScreen')).FinanceSummaryScreen,
  }),
]
