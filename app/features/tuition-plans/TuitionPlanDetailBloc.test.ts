import {expect, test, vi} from 'vitest'
import {TuitionPlanDetailBloc} from '#/features/tuition-plans/TuitionPlanDetailBloc'
import type {TuitionPaymentInfo} from '#/school/finance/records'
import type {TuitionRepository} from '#/school/finance/TuitionRepository'
import {ApiException, AppException} from '#/session/AppException'

const gone = new ApiException('This item does not exist', {code: 'NOT_FOUND'})
const unheard = new AppException('No answer', {isNetwork: true, mayHaveArrived: true})

test.each([
  ['as it should', undefined, undefined],
  ['though a colleague was quicker', gone, undefined],
  ['perhaps, where no answer came', unheard, unheard],
])('a payment is deleted %s, and the plan shows what is so', async (_, failure, outcome) => {
  let payments = [{id: '1', tuition_plan_id: 'plan'}] as unknown as readonly TuitionPaymentInfo[]
  const repository = {
    getTuitionPlan: async () => ({id: 'plan', payments}),
    deleteTuitionPayment: async () => {
      payments = []
      if (failure) throw failure
    },
  }
  const detail = new TuitionPlanDetailBloc(repository as unknown as TuitionRepository)
  await detail.loadPlan('plan')
  const deleted = detail.deletePayment(payments[0]!).then(
    () => undefined,
    error => error,
  )
  expect(await deleted).toBe(outcome)
  await vi.waitFor(() => expect(detail.state.plan?.payments).toEqual([]))
})
