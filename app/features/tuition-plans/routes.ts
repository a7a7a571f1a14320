import type {TuitionPlanInfo} from '#/school/finance/records'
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
    '/supervisor/tuition-unbilled': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/tuition-plans',
    screen: async () => (await import('#/features/tuition-plans/TuitionPlansScreen')).TuitionPlansScreen,
    read: extra => recordIn<OfStudent>(extra),
  }),
  route({
    path: '/supervisor/tuition-plans/create',
    screen: async () =>
      (await import('#/features/tuition-plans/TuitionPlanFormScreen')).TuitionPlanCreateScreen,
    read: extra => recordIn<NewPlan>(extra),
  }),
  route({
    path: '/supervisor/tuition-plans/detail',
    screen: async () =>
      (await import('#/features/tuition-plans/TuitionPlanDetailScreen')).TuitionPlanDetailScreen,
    read: argumentsWith<{readonly planId: string}>('planId'),
    without: 'notice',
  }),
  route({
    path: '/supervisor/tuition-plans/edit',
    screen: async () =>
      (await import('#/features/tuition-plans/TuitionPlanFormScreen')).TuitionPlanEditScreen,
    read: extra => recordIn<TuitionPlanInfo>(extra),
    without: 'notice',
  }),
  route({
    path: '/supervisor/tuition-unbilled',
    screen: async () =>
      (await import('#/features/tuition-plans/UnbilledEnrollmentsScreen')).UnbilledEnrollmentsScreen,
  }),
]
