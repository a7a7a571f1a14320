import type {
  TuitionPaymentDetailFields,
  TuitionPaymentFields,
  TuitionPlanFields,
  TuitionPlanInstallmentFields,
} from '#/school/finance/fragments.generated'

/** What one student has to pay for one fee in one year. */
export type TuitionPlanInfo = TuitionPlanFields

/** A part of a plan that is due by a day of its own. */
export type InstallmentInfo = TuitionPlanInstallmentFields

/** What a family has paid against a plan; who recorded it is not always known. */
export type TuitionPaymentInfo = TuitionPaymentFields &
  Partial<Pick<TuitionPaymentDetailFields, 'recorded_by'>>

/** A plan with all that was paid against it, the newest first. */
export interface TuitionPlanWithPayments extends TuitionPlanInfo {
  readonly payments: readonly TuitionPaymentInfo[]
}

/** The sums of all plans in a list. */
export interface TuitionPlanTotals {
  readonly net_amount: number
  readonly outstanding_amount: number
  /** The sums are not for this user. */
  readonly restricted: boolean
}
