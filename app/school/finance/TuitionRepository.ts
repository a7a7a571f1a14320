import type {PaymentStatus} from '#/api/types.generated'
import {
  type ExpenseCreateInput,
  type ExpenseSummaryInput,
  type ExpenseListInputFilter as ExpensesFilter,
  type ExpenseTypeCreateInput,
  type ExpenseTypeUpdateInput,
  type ExpenseUpdateInput,
  expenseCreate,
  expenseDelete,
  expenseList,
  expenseSummary,
  expenseTypeCreate,
  expenseTypeDelete,
  expenseTypeList,
  expenseTypeUpdate,
  expenseUpdate,
  type FinanceSummaryInput,
  financeIncomeList,
  financeSummary,
  type TuitionPaymentCreateInput,
  type TuitionPaymentUpdateInput,
  type TuitionPlanAttachInput,
  type TuitionPlanCreateInput,
  type TuitionPlanScheduleSetInput,
  type TuitionPlanUpdateInput,
  type TuitionTemplateCreateInput,
  type TuitionTemplateUpdateInput,
  tuitionPaymentCreate,
  tuitionPaymentDelete,
  tuitionPaymentList,
  tuitionPaymentUpdate,
  tuitionPlanAttach,
  tuitionPlanCreate,
  tuitionPlanDelete,
  tuitionPlanGet,
  tuitionPlanScheduleSet,
  tuitionPlanSearch,
  tuitionPlanSummary,
  tuitionPlanUpdate,
  tuitionReminderFrequencySet,
  tuitionTemplateApply,
  tuitionTemplateCreate,
  tuitionTemplateDelete,
  tuitionTemplateGet,
  tuitionTemplateImpact,
  tuitionTemplateList,
  tuitionTemplateUpdate,
} from '#/school/finance/operations.generated'
import type {TuitionPlanTotals, TuitionPlanWithPayments} from '#/school/finance/records'
import {schoolSettings} from '#/school/school-settings/operations.generated'
import {fetchAllPages, type PageRequest} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'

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
    return fetchAllPages(page => this.api.runGraphQLQuery(tuitionTemplateList, {input: {...page, ...asked}}))
  }

  getTuitionTemplate(id: string) {
    return this.api.runGraphQLQuery(tuitionTemplateGet, {id})
  }

  createTuitionTemplate(input: TuitionTemplateCreateInput) {
    return this.api.runGraphQLMutation(tuitionTemplateCreate, {input})
  }

  updateTuitionTemplate(input: TuitionTemplateUpdateInput) {
    return this.api.runGraphQLMutation(tuitionTemplateUpdate, {input})
  }

  deleteTuitionTemplate(id: string) {
    return this.api.runGraphQLMutation(tuitionTemplateDelete, {id})
  }

  /** How many plans a change of a fee type would reach. */
  getTemplateImpact(template_id: string) {
    return this.api.runGraphQLQuery(tuitionTemplateImpact, {template_id})
  }

  /** Brings the plans of a fee type to its amount and its installments. Nobody gets a plan by it. */
  applyTuitionTemplate(template_id: string) {
    return this.api.runGraphQLMutation(tuitionTemplateApply, {input: {template_id, create_missing: false}})
  }

  searchTuitionPlans(filter: TuitionPlansFilter, page: PageRequest) {
    return this.api.runGraphQLQuery(tuitionPlanSearch, {input: {filter, ...page, order: newestFirst}})
  }

  /** What one student has to pay in a year, the newest first. */
  async listPlansOfStudent(student_user_id: string, academic_year_id: string) {
    const page = {limit: 100, offset: 0}
    return (await this.searchTuitionPlans({student_user_id, academic_year_id}, page)).items
  }

  getPlanTotals(filter: TuitionPlansFilter): Promise<TuitionPlanTotals> {
    return this.api.runGraphQLQuery(tuitionPlanSummary, {filter})
  }

  async getTuitionPlan(id: string): Promise<TuitionPlanWithPayments> {
    const ofPlan = {filter: {tuition_plan_id: id}, order: newestFirst}
    const [plan, payments] = await Promise.all([
      this.api.runGraphQLQuery(tuitionPlanGet, {id}),
      fetchAllPages(page => this.api.runGraphQLQuery(tuitionPaymentList, {input: {...ofPlan, ...page}})),
    ])
    return {...plan, payments}
  }

  createTuitionPlan(input: TuitionPlanCreateInput) {
    return this.api.runGraphQLMutation(tuitionPlanCreate, {input})
  }

  /** Gives a student the plan of a fee type, with its amount and its installments. */
  attachTuitionPlan(input: TuitionPlanAttachInput) {
    return this.api.runGraphQLMutation(tuitionPlanAttach, {input})
  }

  updateTuitionPlan(input: TuitionPlanUpdateInput) {
    return this.api.runGraphQLMutation(tuitionPlanUpdate, {input})
  }

  setPlanSchedule(input: TuitionPlanScheduleSetInput) {
    return this.api.runGraphQLMutation(tuitionPlanScheduleSet, {input})
  }

  deleteTuitionPlan(id: string) {
    return this.api.runGraphQLMutation(tuitionPlanDelete, {id})
  }

  createTuitionPayment(input: TuitionPaymentCreateInput) {
    return this.api.runGraphQLMutation(tuitionPaymentCreate, {input})
  }

  updateTuitionPayment(input: TuitionPaymentUpdateInput) {
    return this.api.runGraphQLMutation(tuitionPaymentUpdate, {input})
  }

  deleteTuitionPayment(id: string) {
    return this.api.runGraphQLMutation(tuitionPaymentDelete, {id})
  }

  async getReminderFrequency(): Promise<number> {
    return (await this.api.runGraphQLQuery(schoolSettings)).overdue_reminder_frequency_days
  }

  setReminderFrequency(frequency_days: number) {
    return this.api.runGraphQLMutation(tuitionReminderFrequencySet, {input: {frequency_days}})
  }

  listExpenses(filter: ExpensesFilter, page: PageRequest) {
    const order = {field: 'expense_date', direction: 'DESC'} as const
    return this.api.runGraphQLQuery(expenseList, {input: {filter, ...page, order}})
  }

  getExpenseSummary(input: ExpenseSummaryInput) {
    return this.api.runGraphQLQuery(expenseSummary, {input})
  }

  createExpense(input: ExpenseCreateInput) {
    return this.api.runGraphQLMutation(expenseCreate, {input})
  }

  updateExpense(input: ExpenseUpdateInput) {
    return this.api.runGraphQLMutation(expenseUpdate, {input})
  }

  deleteExpense(id: string) {
    return this.api.runGraphQLMutation(expenseDelete, {id})
  }

  listExpenseTypes() {
    return fetchAllPages(page => this.api.runGraphQLQuery(expenseTypeList, {input: page}))
  }

  createExpenseType(input: ExpenseTypeCreateInput) {
    return this.api.runGraphQLMutation(expenseTypeCreate, {input})
  }

  updateExpenseType(input: ExpenseTypeUpdateInput) {
    return this.api.runGraphQLMutation(expenseTypeUpdate, {input})
  }

  /** A type that has expenses needs another one that takes them over. */
  deleteExpenseType(id: string, replacement_type_id?: string) {
    return this.api.runGraphQLMutation(expenseTypeDelete, {id, replacement_type_id})
  }

  getFinanceSummary(input: FinanceSummaryInput) {
    return this.api.runGraphQLQuery(financeSummary, {input})
  }

  /** What families have paid, the latest first. */
  listFinanceIncome(filter: FinanceSummaryInput, page: PageRequest) {
    const order = {field: 'payment_date', direction: 'DESC'} as const
    return this.api.runGraphQLQuery(financeIncomeList, {input: {filter, ...page, order}})
  }
}
