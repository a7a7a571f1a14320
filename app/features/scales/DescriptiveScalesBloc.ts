import {DescriptiveScaleRepository} from '#/school/scales/DescriptiveScaleRepository'
import type {
  DescriptiveScaleLevelCreateInput,
  DescriptiveScaleLevelUpdateInput,
} from '#/school/scales/operations.generated'
import type {DescriptiveScaleLevelItem, DescriptiveScaleTemplateItem} from '#/school/scales/records'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'
import {renumbered} from '#/state/renumbered'

interface DescriptiveScalesState {
  readonly templates: readonly DescriptiveScaleTemplateItem[]
  /** The levels of the open scale, the best first. */
  readonly levels: readonly DescriptiveScaleLevelItem[]
}

/** The school's scales, and the levels of one of them. */
export class DescriptiveScalesBloc extends LoadingHolder<DescriptiveScalesState> {
  constructor(private readonly repository = service(DescriptiveScaleRepository)) {
    super({templates: [], levels: []})
  }

  loadDescriptiveScales() {
    return this.load('templates', () => this.listDescriptiveScales())
  }

  listDescriptiveScales() {
    return this.repository.fetchTemplates()
  }

  createDescriptiveScaleTemplate(name: string) {
    return this.change(() => this.repository.createTemplate(name), 'templates')
  }

  renameDescriptiveScaleTemplate(id: string, name: string) {
    return this.change(() => this.repository.renameTemplate(id, name), 'templates')
  }

  deleteDescriptiveScaleTemplate(id: string) {
    return this.remove(() => this.repository.deleteTemplate(id), 'templates')
  }

  loadDescriptiveScaleLevels(templateId: string) {
    return this.load('levels', () => this.repository.fetchLevels(templateId), templateId)
  }

  /** The new level comes after all others. */
  createDescriptiveScaleLevel(level: Omit<DescriptiveScaleLevelCreateInput, 'order'>) {
    return this.change(async () => {
      const others = (await this.latest('levels')) ?? (await this.repository.fetchLevels(level.template_id))
      const order = Math.max(0, ...others.map(other => other.order)) + 1
      return this.repository.createLevel({...level, order})
    }, 'levels')
  }

  updateDescriptiveScaleLevel(level: DescriptiveScaleLevelUpdateInput) {
    return this.change(() => this.repository.updateLevel(level), 'levels')
  }

  deleteDescriptiveScaleLevel(id: string) {
    return this.remove(() => this.repository.deleteLevel(id), 'levels')
  }

  reorderDescriptiveScaleLevels(from: number, to: number) {
    const {changed, renumber} = renumbered(this.state.levels, from, to)
    return this.showAndSave('levels', renumber, async () => {
      for (const {id, order} of changed) await this.repository.updateLevel({id, order})
    })
  }
}
