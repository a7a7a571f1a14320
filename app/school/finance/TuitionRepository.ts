import type {PaymentStatus} from '#/api/types.generated'
import * as operations from '#/school/finance/operations.generated'
import type {TuitionPaymentInfo, TuitionPlanTotals, TuitionPlanWithPayments} from '#/school/finance/records'
import {schoolSettings} from '#/school/school-settings/operations.generated'
import {askWithoutName} from '#/session/askWithoutName'
import {fetchAllPages, type PageRequest} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'

export interface FeeTypesFilter {
  readonly academic_year_id?: string | undefined
  readonly is_active?: boolean | undefined
}

export interface TuitionPlansFilter {
  readonly academic_year_id?: string | undefined
  readonly student_user_id?: string | undefined
  readonly payment_status?: PaymentStatus | undefined
  readonly search?: string | undefined
}

/** The school's money on the server: fee types, what students owe, and what they have paid. */
export class TuitionRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  listTuitionTemplates(filter: FeeTypesFilter = {}) {
    const asked = filter.academic_year_id || filter.is_active !== undefined ? {filter} : {}
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.tuitionTemplateList, {input: {...page, ...asked}}),
    )
  }

  getTuitionTemplate(id: string) {
    return this.api.runGraphQLQuery(operations.tuitionTemplateGet, {id})
  }

  createTuitionTemplate(input: operations.TuitionTemplateCreateInput) {
    return this.api.runGraphQLMutation(operations.tuitionTemplateCreate, {input})
  }

  updateTuitionTemplate(input: operations.TuitionTemplateUpdateInput) {
    return this.api.runGraphQLMutation(operations.tuitionTemplateUpdate, {input})
  }

  deleteTuitionTemplate(id: string) {
    return this.api.runGraphQLMutation(operations.tuitionTemplateDelete, {id})
  }

  /** How many plans a change of a fee type would reach. */
  getTemplateImpact(template_id: string) {
    return this.api.runGraphQLQuery(operations.tuitionTemplateImpact, {template_id})
  }

  /** Brings the plans of a fee type to its amount and its installments. No student gets a new plan. */
  applyTuitionTemplate(template_id: string) {
    return this.api.runGraphQLMutation(operations.tuitionTemplateApply, {
      input: {template_id, create_missing: false},
    })
  }

  searchTuitionPlans(filter: TuitionPlansFilter, page: PageRequest) {
    return this.api.runGraphQLQuery(operations.tuitionPlanSearch, {
      input: {filter, ...page, order: newestFirst},
    })
  }

  /** A student's plans of one year, or of all, the newest first. */
  listPlansOfStudent(student_user_id: string, academic_year_id?: string) {
    return fetchAllPages(page => this.searchTuitionPlans({student_user_id, academic_year_id}, page))
  }

  getPlanTotals(filter: TuitionPlansFilter): Promise<TuitionPlanTotals> {
    return this.api.runGraphQLQuery(operations.tuitionPlanSummary, {filter})
  }

  async getTuitionPlan(id: string): Promise<TuitionPlanWithPayments> {
    const ofPlan = {filter: {tuition_plan_id: id}, order: newestFirst}
    const [plan, payments] = await Promise.all([
      this.api.runGraphQLQuery(operations.tuitionPlanGet, {id}),
      fetchAllPages(page => this.#listPayments({...ofPlan, ...page})),
    ])
    return {...plan, payments}
  }

  #listPayments(input: operations.TuitionPaymentListInput) {
    return askWithoutName<ListPage<TuitionPaymentInfo>>(
      'TuitionPayment.recorded_by',
      () => this.api.runGraphQLQuery(operations.tuitionPaymentList, {input}),
      () => this.api.runGraphQLQuery(operations.tuitionPaymentListNoRecorder, {input}),
    )
  }

  createTuitionPlan(input: operations.TuitionPlanCreateInput) {
    return this.api.runGraphQLMutation(operations.tuitionPlanCreate, {input})
  }

  /** Gives a student the plan of a fee type, with its amount and its installments. */
  attachTuitionPlan(input: operations.TuitionPlanAttachInput) {
    return this.api.runGraphQLMutation(operations.tuitionPlanAttach, {input})
  }

  updateTuitionPlan(input: operations.TuitionPlanUpdateInput) {
    return this.api.runGraphQLMutation(operations.tuitionPlanUpdate, {input})
  }

  setPlanSchedule(input: operations.TuitionPlanScheduleSetInput) {
    return this.api.runGraphQLMutation(operations.tuitionPlanScheduleSet, {input})
  }

  deleteTuitionPlan(id: string) {
    return this.api.runGraphQLMutation(operations.tuitionPlanDelete, {id})
  }

  createTuitionPayment(input: operations.TuitionPaymentCreateInput) {
    return this.api.runGraphQLMutation(operations.tuitionPaymentCreate, {input})
  }

  updateTuitionPayment(input: operations.TuitionPaymentUpdateInput) {
    return this.api.runGraphQLMutation(operations.tuitionPaymentUpdate, {input})
  }

  deleteTuitionPayment(id: string) {
    return this.api.runGraphQLMutation(operations.tuitionPaymentDelete, {id})
  }

  async getReminderFrequency(): Promise<number> {
    return (await this.api.runGraphQLQuery(schoolSettings)).overdue_reminder_frequency_days
  }

  setReminderFrequency(frequency_days: number) {
    return this.api.runGraphQLMutation(operations.tuitionReminderFrequencySet, {input: {frequency_days}})
  }

  listExpenses(filter: operations.ExpenseListInputFilter, page: PageRequest) {
    const order = {field: 'expense_date', direction: 'DESC'} as const
    return this.api.runGraphQLQuery(operations.expenseList, {input: {filter, ...page, order}})
  }

  getExpenseSummary(input: operations.ExpenseSummaryInput) {
    return this.api.runGraphQLQuery(operations.expenseSummary, {input})
  }

  createExpense(input: operations.ExpenseCreateInput) {
    return this.api.runGraphQLMutation(operations.expenseCreate, {input})
  }

  updateExpense(input: operations.ExpenseUpdateInput) {
    return this.api.runGraphQLMutation(operations.expenseUpdate, {input})
  }

  deleteExpense(id: string) {
    return this.api.runGraphQLMutation(operations.expenseDelete, {id})
  }

  listExpenseTypes() {
    return fetchAllPages(page => this.api.runGraphQLQuery(operations.expenseTypeList, {input: page}))
  }

  createExpenseType(input: operations.ExpenseTypeCreateInput) {
    return this.api.runGraphQLMutation(operations.expenseTypeCreate, {input})
  }

  updateExpenseType(input: operations.ExpenseTypeUpdateInput) {
    return this.api.runGraphQLMutation(operations.expenseTypeUpdate, {input})
  }

  /** The expenses of this type are moved to another one, without which a type that has any cannot be deleted. */
  deleteExpenseType(id: string, replacement_type_id?: string) {
    return this.api.runGraphQLMutation(operations.expenseTypeDelete, {id, replacement_type_id})
  }

  getFinanceSummary(input: operations.FinanceSummaryInput) {
    return this.api.runGraphQLQuery(operations.financeSummary, {input})
  }

  /** The families' payments, the latest first. */
  listFinanceIncome(filter: operations.FinanceSummaryInput, page: PageRequest) {
    const order = {field: 'payment_date', direction: 'DESC'} as const
    return this.api.runGraphQLQuery(operations.financeIncomeList, {input: {filter, ...page, order}})
  }
}
