import type {TuitionPlanInfo} from '#/school/finance/records'
import {findStudentName} from '#/school/students/findStudent'
import {route} from '#/shell/router/Route'
import {argumentsWith, type Ids, recordIn} from '#/shell/router/readExtra'
import {service} from '#/shell/service'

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

  interface PageAnswers {
    /** The new plan's year. */
    '/supervisor/tuition-plans/create': string
  }
}

async function findPlan({id}: Ids) {
  const {TuitionRepository} = await import('#/school/finance/TuitionRepository')
  return service(TuitionRepository).getTuitionPlan(id!)
}

export const routes = [
  route({
    path: '/supervisor/tuition-plans',
    screen: async () => (await import('#/features/tuition-plans/TuitionPlansScreen')).TuitionPlansScreen,
    read: extra => recordIn<OfStudent>(extra),
    again: findStudentName,
  }),
  route({
    path: '/supervisor/tuition-plans/create',
    screen: async () =>
      (await import('#/features/tuition-plans/TuitionPlanFormScreen')).TuitionPlanCreateScreen,
    read: extra => recordIn<NewPlan>(extra),
    again: findStudentName,
  }),
  route({
    path: '/supervisor/tuition-plans/detail',
    screen: async () =>
      (await import('#/features/tuition-plans/TuitionPlanDetailScreen')).TuitionPlanDetailScreen,
    read: argumentsWith<{readonly planId: string}>('planId'),
    without: 'notice',
    again: 'ids',
  }),
  route({
    path: '/supervisor/tuition-plans/edit',
    screen: async () =>
      (await import('#/features/tuition-plans/TuitionPlanFormScreen')).TuitionPlanEditScreen,
    read: extra => recordIn<TuitionPlanInfo>(extra),
    without: 'notice',
    again: findPlan,
  }),
  route({
    path: '/supervisor/tuition-unbilled',
    screen: async () =>
      (await import('#/features/tuition-plans/UnbilledEnrollmentsScreen')).UnbilledEnrollmentsScreen,
  }),
]
