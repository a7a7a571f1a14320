import type {
  TuitionPaymentCreateInput,
  TuitionPaymentUpdateInput,
  TuitionPlanScheduleSetInput,
} from '#/school/finance/operations.generated'
import type {TuitionPaymentInfo, TuitionPlanWithPayments} from '#/school/finance/records'
import {TuitionRepository} from '#/school/finance/TuitionRepository'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface TuitionPlanDetailState {
  readonly plan: TuitionPlanWithPayments | undefined
}

/** One student's plan with its installments and payments. */
export class TuitionPlanDetailBloc extends LoadingHolder<TuitionPlanDetailState> {
  constructor(private readonly repository = service(TuitionRepository)) {
    super({plan: undefined})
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

  async listPayments(planId: string) {
    return (await this.repository.getTuitionPlan(planId)).payments
  }

  createPayment(payment: TuitionPaymentCreateInput) {
    return this.#changePlan(() => this.repository.createTuitionPayment(payment))
  }

  updatePayment(payment: TuitionPaymentUpdateInput) {
    return this.#changePlan(() => this.repository.updateTuitionPayment(payment))
  }

  async deletePayment({id}: TuitionPaymentInfo) {
    await this.remove(() => this.repository.deleteTuitionPayment(id), 'plan')
    await this.reload('plan')
  }

  /** Resolves once the new balance is on the page, so that no further payment goes by the old one. */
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
}
