import {tuitionPlanSearch, tuitionTemplateList} from '#/features/finance/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

interface FeeTypesFilter {
  readonly academic_year_id?: string | undefined
  readonly is_active?: boolean | undefined
}

/** The school's fees on the server. */
export class FinanceRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  loadFeeTypes(filter: FeeTypesFilter) {
    return fetchAllPages(page => this.api.runGraphQLQuery(tuitionTemplateList, {input: {...page, filter}}))
  }

  /** What one student has to pay in a year, the newest first. */
  async listPlansOfStudent(student_user_id: string, academic_year_id: string) {
    const filter = {student_user_id, academic_year_id}
    const order = {field: 'created_at', direction: 'DESC'} as const
    return (await this.api.runGraphQLQuery(tuitionPlanSearch, {input: {filter, limit: 100, order}})).items
  }
}
