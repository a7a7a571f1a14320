import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import type {
  TuitionTemplateCreateInput,
  TuitionTemplateUpdateInput,
} from '#/school/finance/operations.generated'
import {type FeeTypesFilter, TuitionRepository} from '#/school/finance/TuitionRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface TuitionTemplatesState {
  readonly templates: readonly TuitionTemplateInfo[]
  /** The one that a form is about. */
  readonly template: TuitionTemplateInfo | undefined
  /** The ids of those that a student has already. */
  readonly taken: readonly (string | null)[]
}

/** The fees that the school asks for. */
export class TuitionTemplatesBloc extends LoadingHolder<TuitionTemplatesState> {
  constructor(private readonly repository = service(TuitionRepository)) {
    super({templates: [], template: undefined, taken: []})
  }

  loadTemplates(filter: FeeTypesFilter) {
    return this.load('templates', () => this.repository.listTuitionTemplates(filter), JSON.stringify(filter))
  }

  loadTemplate(id: string) {
    return this.load('template', () => this.repository.getTuitionTemplate(id), id)
  }

  loadTaken(studentId: string, yearId: string) {
    const plans = () => this.repository.listPlansOfStudent(studentId, yearId)
    return this.load('taken', async () => (await plans()).map(({template_id}) => template_id))
  }

  /** The fee types of the present year. */
  listTemplates() {
    return this.repository.listTuitionTemplates({is_active: true})
  }

  createTemplate(template: TuitionTemplateCreateInput) {
    return this.change(() => this.repository.createTuitionTemplate(template), 'templates')
  }

  updateTemplate(template: TuitionTemplateUpdateInput) {
    return this.change(() => this.repository.updateTuitionTemplate(template), 'templates')
  }

  /** Brings existing plans to what the fee type says by now; those with terms of their own stay. */
  applyTemplate(id: string) {
    return this.change(() => this.repository.applyTuitionTemplate(id))
  }

  deleteTemplate(id: string) {
    return this.remove(() => this.repository.deleteTuitionTemplate(id), 'templates')
  }
}
