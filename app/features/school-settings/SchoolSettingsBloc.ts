import {
  type SchoolSettingsChanges,
  type SchoolSettingsModel,
  SchoolSettingsRepository,
} from '#/school/school-settings/SchoolSettingsRepository'
import {SessionScopeLoader} from '#/session/SessionScopeLoader'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The school's settings, for the pages on which they are changed. */
export class SchoolSettingsBloc extends LoadingHolder<{readonly settings: SchoolSettingsModel | undefined}> {
  constructor(
    private readonly repository = service(SchoolSettingsRepository),
    private readonly scope = service(SessionScopeLoader),
  ) {
    super({settings: undefined})
  }

  loadSettings() {
    return this.load('settings', () => this.repository.fetchSchoolSettings())
  }

  saveSettings(changes: SchoolSettingsChanges) {
    return this.change(async () => {
      const settings = await this.repository.updateSchoolSettings(changes)
      this.emit({settings})
      this.scope.applySchoolFeatures(settings)
    })
  }
}
