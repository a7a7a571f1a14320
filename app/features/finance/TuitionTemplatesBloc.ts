import type {FeeTypeInfo} from '#/features/finance/feeTypes'
import {type FeeTypesFilter, TuitionRepository} from '#/features/finance/TuitionRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface Templates {
  readonly templates: readonly FeeTypeInfo[]
  /** The one that a form is about. */
  readonly template: FeeTypeInfo | undefined
}

/** The fees that the school asks for. */
export class TuitionTemplatesBloc extends LoadingHolder<Templates> {
  constructor(private readonly repository = service(TuitionRepository)) {
    super({templates: [], template: undefined})
  }

  loadTemplates(filter: FeeTypesFilter) {
    return this.load('templates', () => this.repository.listTuitionTemplates(filter), JSON.stringify(filter))
  }

  loadTemplate(id: string) {
    return this.load('template', () => this.repository.getTuitionTemplate(id), id)
  }
}
