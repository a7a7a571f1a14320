import {beforeEach, expect, test, vi} from 'vitest'
import {TuitionPlanDetailBloc} from '#/features/tuition-plans/TuitionPlanDetailBloc'
import type {TuitionPaymentInfo, TuitionPlanWithPayments} from '#/school/finance/records'
import type {TuitionRepository} from '#/school/finance/TuitionRepository'
import {ApiException, AppException} from '#/session/AppException'

/** A school that records what it gets, and whose line is as good as the test says. */
class School {
  payments: TuitionPaymentInfo[] = []
  sent = 0
  line: 'good' | 'answers are lost' | 'gone' = 'good'
  /** A request that is still on its way when its sender has given up. */
  late: (() => void) | undefined

  getTuitionPlan = async () => {
    if (this.line === 'gone') throw new AppException('No connection', {isNetwork: true})
    return {id: 'plan', payments: [...this.payments]} as unknown as TuitionPlanWithPayments
  }

  createTuitionPayment = async (payment: object) => {
    this.sent++
    const record = () =>
      void this.payments.push({...payment, id: `payment ${this.payments.length}`} as TuitionPaymentInfo)
    if (this.line === 'good') return record()
    if (this.line === 'gone') this.late = record
    else record()
    throw new AppException('No answer', {isNetwork: true, mayHaveArrived: true})
  }

  deleteTuitionPayment = async (id: string) => {
    const isThere = this.payments.some(payment => payment.id === id)
    this.payments = this.payments.filter(payment => payment.id !== id)
    if (this.line !== 'good') throw new AppException('No answer', {isNetwork: true, mayHaveArrived: true})
    if (!isThere) throw new ApiException('This item does not exist', {code: 'NOT_FOUND'})
  }
}

const payment = (amount: number) => ({
  tuition_plan_id: 'plan',
  amount,
  payment_date: '2026-12-31',
  payment_method: 'CASH' as const,
})

let school: School
let detail: TuitionPlanDetailBloc

beforeEach(async () => {
  vi.useFakeTimers()
  school = new School()
  detail = new TuitionPlanDetailBloc(school as unknown as TuitionRepository)
  await detail.loadPlan('plan')
})

async function pay(amount: number) {
  const outcome = detail.createPayment(payment(amount)).catch(() => 'failed')
  await vi.runAllTimersAsync()
  return outcome
}

test('a payment whose answer is lost counts as recorded once the plan shows it', async () => {
  school.line = 'answers are lost'
  expect(await pay(500)).toEqual({})
  expect(detail.state.plan?.payments).toHaveLength(1)
  expect(detail.state.inDoubt).toBeUndefined()
})

test.each([
  ['it arrived after all', 500, true, {}, 1],
  ['it never arrived', 500, false, {}, 2],
  [
    'it arrived, and another sum is typed by now',
    300,
    true,
    {earlier: expect.objectContaining({amount: 500})},
    1,
  ],
])(
  'a payment of which nothing is known is looked up before the next try: %s',
  async (_, next, arrives, outcome, sent) => {
    school.line = 'gone'
    expect(await pay(500)).toBe('failed')
    expect(detail.state.inDoubt?.payment.amount).toBe(500)
    expect(await pay(next)).toBe('failed')
    expect(school.sent).toBe(1)

    school.line = 'good'
    if (arrives) school.late?.()
    expect(await pay(next)).toEqual(outcome)
    expect(school.sent).toBe(sent)
    expect(school.payments).toHaveLength(1)
  },
)

test('what a colleague records meanwhile is not taken for a payment that was lost', async () => {
  school.line = 'gone'
  await pay(500)
  school.line = 'good'
  school.payments.push({...payment(200), id: 'of a colleague'} as TuitionPaymentInfo)
  expect(await pay(500)).toEqual({})
  expect(school.payments.map(({amount}) => amount)).toEqual([200, 500])
})

test('a payment that the school took twice is told', async () => {
  const once = school.createTuitionPayment
  school.createTuitionPayment = async given => {
    await once(given)
    await once(given)
  }
  expect(await pay(500)).toEqual({surplus: expect.objectContaining({id: 'payment 1'})})
  expect(await pay(200)).toEqual({surplus: expect.objectContaining({id: 'payment 3'})})
})

test('a payment that is gone is deleted, though the answer was lost or a colleague was quicker', async () => {
  await pay(500)
  const [recorded] = school.payments
  for (const line of ['answers are lost', 'good'] as const) {
    school.line = line
    await Promise.all([detail.deletePayment(recorded!), vi.runAllTimersAsync()])
  }
  expect(detail.state.plan?.payments).toEqual([])
})

test('the same sum is paid once more, after a payment that was thought lost has shown up', async () => {
  school.line = 'gone'
  await pay(500)
  school.line = 'good'
  expect(detail.settleDoubt()).toBeUndefined()
  school.late?.()
  await detail.reload('plan')
  expect(detail.settleDoubt()).toMatchObject({amount: 500})
  expect(await pay(500)).toEqual({})
  expect(school.payments).toHaveLength(2)
})
