/*
 * Holds the one list of templates that the tabs of the sheet take turns to fill, and sends changes
 * to the repository.
 */
import {AnnouncementTemplatesRepository} from '#/features/announcement-templates/AnnouncementTemplatesRepository'
import type {AnnouncementTemplateFields} from '#/features/announcement-templates/fragments.generated'
import type {AnnouncementTemplateCreateInput} from '#/features/announcement-templates/operations.generated'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

export type AnnouncementTemplateItem = AnnouncementTemplateFields
export type TemplatesTab = 'mine' | 'school'

export class NotificationTemplatesCubit extends LoadingHolder<{
  readonly templates: readonly AnnouncementTemplateItem[]
}> {
  constructor(private readonly repository = service(AnnouncementTemplatesRepository)) {
    super({templates: []})
  }

  /**
   * Both tabs fill the same part of the state, so the tab goes along as well: 'mine' asks for
   * MINE, 'school' for PUBLIC.
   */
  loadTemplates(tab: TemplatesTab): Promise<void> {
    const visibility = tab === 'mine' ? 'MINE' : 'PUBLIC'
    return this.load('templates', () => this.repository.listTemplates(visibility), tab)
  }

  create(input: AnnouncementTemplateCreateInput) {
    return this.change(() => this.repository.createTemplate(input), 'templates')
  }

  delete(id: string): Promise<void> {
    // Builds a new array and leaves the given one untouched; an id that is not in the list removes
    // nothing.
    const without = (templates: readonly AnnouncementTemplateItem[]) =>
      templates.filter(template => template.id !== id)
    return this.showAndSave('templates', without, () => this.repository.deleteTemplate(id), id)
  }
}
