import {isSameAmount} from '#/school/finance/money'
import type {
  TuitionPaymentCreateInput,
  TuitionPaymentUpdateInput,
  TuitionPlanScheduleSetInput,
} from '#/school/finance/operations.generated'
import type {TuitionPaymentInfo, TuitionPlanWithPayments} from '#/school/finance/records'
import {TuitionRepository} from '#/school/finance/TuitionRepository'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {mayHaveArrived} from '#/session/AppException'
import {changeOrLook, makeOrFind, shortPauses} from '#/session/changeOrLook'
import {withTimeLimit} from '#/session/withTimeLimit'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

type NewPayment = TuitionPaymentCreateInput

/** A payment that was sent and never answered: the school may have recorded it, or may yet. */
interface PaymentInDoubt {
  readonly payment: NewPayment
  /** The payments that were there before. */
  readonly known: ReadonlySet<string>
}

/**
 * What became of a payment. Mostly it is recorded. Where a browser has repeated the request, the school may have it
 * twice: then the second one is `surplus`. Nothing was sent where an `earlier` one, whose answer was lost, has turned
 * out to be recorded.
 */
interface PaymentOutcome {
  readonly surplus?: TuitionPaymentInfo | undefined
  readonly earlier?: TuitionPaymentInfo
}

interface TuitionPlanDetailState {
  readonly plan: TuitionPlanWithPayments | undefined
  readonly inDoubt: PaymentInDoubt | undefined
}

/** In seconds: how long a look for a lost payment may take. A family is waiting at the counter. */
const longestLook = 8

/** One student's plan with its installments and payments. */
export class TuitionPlanDetailBloc extends LoadingHolder<TuitionPlanDetailState> {
  constructor(private readonly repository = service(TuitionRepository)) {
    super({plan: undefined, inDoubt: undefined})
    this.own(reloadOnNews(this, ['FEES'], ['plan']))
  }

  loadPlan(id: string) {
    return this.load('plan', () => this.repository.getTuitionPlan(id), id)
  }

  setSchedule(schedule: TuitionPlanScheduleSetInput) {
    return this.#changePlan(() => this.repository.setPlanSchedule(schedule))
  }

  setNotifications(id: string, notifications_enabled: boolean) {
    return this.showAndSave(
      'plan',
      plan => plan && {...plan, notifications_enabled},
      () => this.repository.updateTuitionPlan({id, notifications_enabled}),
    )
  }

  /** A payment whose answer was lost is looked up before anything else is sent: none is booked twice. */
  async createPayment(payment: NewPayment): Promise<PaymentOutcome> {
    const {plan, inDoubt} = this.state
    const known = inDoubt?.known ?? new Set(plan?.payments.map(({id}) => id))
    const earlier = await this.#changePlan(async () => {
      const found = inDoubt && (await this.#find(inDoubt))
      this.emit({inDoubt: undefined})
      if (!found) await this.#send({payment, known})
      return found
    })
    if (earlier && !isSamePayment(earlier, payment)) return {earlier}
    const recorded = this.state.plan?.payments.filter(one => isNew(one, {payment, known}))
    return {surplus: recorded?.[1]}
  }

  /** Answers the payment in doubt once the plan shows that it was recorded. What is entered now is another one. */
  settleDoubt(): TuitionPaymentInfo | undefined {
    const {plan, inDoubt} = this.state
    const recorded = inDoubt && plan && recordedIn(plan, inDoubt)
    if (recorded) this.emit({inDoubt: undefined})
    return recorded
  }

  updatePayment(payment: TuitionPaymentUpdateInput) {
    return this.#changePlan(() => this.repository.updateTuitionPayment(payment))
  }

  /** One that is gone is deleted, whatever became of the answer. */
  deletePayment({id, tuition_plan_id}: TuitionPaymentInfo) {
    const isGone = async () => {
      const {payments} = await this.repository.getTuitionPlan(tuition_plan_id)
      return payments.every(payment => payment.id !== id)
    }
    return this.#changePlan(() =>
      changeOrLook(() => this.repository.deleteTuitionPayment(id), isGone, shortPauses),
    )
  }

  /** The new balance stands there before anybody can do the next thing. */
  #changePlan<Result>(action: () => Promise<Result>): Promise<Result> {
    return this.change(async () => {
      const result = await action().catch(error => {
        void this.reload('plan')
        throw error
      })
      await this.reload('plan')
      return result
    })
  }

  async #send(sent: PaymentInDoubt): Promise<void> {
    try {
      await makeOrFind(
        () => this.repository.createTuitionPayment(sent.payment),
        () => withTimeLimit(longestLook, this.#find(sent)),
        shortPauses,
      )
    } catch (error) {
      if (mayHaveArrived(error)) this.emit({inDoubt: sent})
      throw error
    }
  }

  async #find(sent: PaymentInDoubt): Promise<TuitionPaymentInfo | undefined> {
    return recordedIn(await this.repository.getTuitionPlan(sent.payment.tuition_plan_id), sent)
  }
}

/** The payment in doubt, where the plan shows that it was recorded. */
export const recordedIn = ({payments}: Pick<TuitionPlanWithPayments, 'payments'>, sent: PaymentInDoubt) =>
  payments.find(one => isNew(one, sent))

const isNew = (one: TuitionPaymentInfo, {payment, known}: PaymentInDoubt) =>
  !known.has(one.id) && isSamePayment(one, payment)

const isSamePayment = (one: TuitionPaymentInfo, payment: NewPayment) =>
  isSameAmount(one.amount, payment.amount) &&
  one.payment_date.slice(0, 10) === payment.payment_date &&
  one.payment_method === payment.payment_method &&
  (one.receipt_number ?? '') === (payment.receipt_number ?? '')
