import type {StudentEnrollmentInfo} from '#/features/enrollments/records'
import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import type {
  TuitionTemplateCreateInput,
  TuitionTemplateUpdateInput,
} from '#/school/finance/operations.generated'
import {type FeeTypesFilter, TuitionRepository} from '#/school/finance/TuitionRepository'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface Payer {
  /** The fee types of which the student already has a plan. */
  readonly takenIds: readonly (string | null)[]
  readonly enrollments: readonly StudentEnrollmentInfo[]
}

interface TuitionTemplatesState {
  readonly templates: readonly TuitionTemplateInfo[]
  /** The fee type of the open form. */
  readonly template: TuitionTemplateInfo | undefined
  /** The paying student, for one year. */
  readonly payer: Payer | undefined
}

/** The fees that the school asks for. */
export class TuitionTemplatesBloc extends LoadingHolder<TuitionTemplatesState> {
  constructor(
    private readonly repository = service(TuitionRepository),
    private readonly students = service(StudentsRepository),
  ) {
    super({templates: [], template: undefined, payer: undefined})
  }

  loadTemplates(filter: FeeTypesFilter) {
    return this.load('templates', () => this.repository.listTuitionTemplates(filter), JSON.stringify(filter))
  }

  loadTemplate(id: string) {
    return this.load('template', () => this.repository.getTuitionTemplate(id), id)
  }

  loadPayer(studentId: string, yearId: string) {
    return this.load('payer', async () => {
      const [plans, enrollments] = await Promise.all([
        this.repository.listPlansOfStudent(studentId, yearId),
        this.students.listEnrollments(studentId, yearId),
      ])
      return {takenIds: plans.map(({template_id}) => template_id), enrollments}
    })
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

  /** Brings existing plans to the fee type's present terms; those with terms of their own stay. */
  applyTemplate(id: string) {
    return this.change(() => this.repository.applyTuitionTemplate(id))
  }

  deleteTemplate(id: string) {
    return this.remove(() => this.repository.deleteTuitionTemplate(id), 'templates')
  }
}
