import {
  type NotificationCategory,
  type NotificationPreference,
  NotificationsRepository,
  type QuietHours,
  type SchoolNotificationSetting,
} from '#/school/notifications/NotificationsRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface NotificationSettingsState {
  /** The signed-in person's choices. */
  readonly preferences: readonly NotificationPreference[]
  readonly quietHours: QuietHours
  /** The choices for the whole school. */
  readonly schoolSettings: readonly SchoolNotificationSetting[]
}

/** Which notifications people and their school want. Each switch is saved by itself, and goes back when that fails. */
export class NotificationSettingsBloc extends LoadingHolder<NotificationSettingsState> {
  constructor(private readonly repository = service(NotificationsRepository)) {
    super({preferences: [], quietHours: {start_hour: null, end_hour: null}, schoolSettings: []})
  }

  loadNotificationPreferences() {
    return this.load('preferences', () => this.repository.listNotificationPreferences())
  }

  loadQuietHours() {
    return this.load('quietHours', () => this.repository.getQuietHours())
  }

  loadSchoolNotificationSettings() {
    return this.load('schoolSettings', () => this.repository.listSchoolNotificationSettings())
  }

  updateNotificationPreference(category: NotificationCategory, push_enabled: boolean) {
    const {in_app_enabled = true} = this.state.preferences.find(known => known.category === category) ?? {}
    return this.showAndSave(
      'preferences',
      all => all.map(known => (known.category === category ? {...known, push_enabled} : known)),
      () => this.repository.updateNotificationPreference({category, push_enabled, in_app_enabled}),
      category,
    )
  }

  async setAllNotificationPreferences(push_enabled: boolean) {
    const others = this.state.preferences.filter(known => known.push_enabled !== push_enabled)
    await Promise.all(others.map(({category}) => this.updateNotificationPreference(category, push_enabled)))
  }

  /** Needs both hours; without them the phone is never silent. */
  updateQuietHours(start_hour?: number, end_hour?: number) {
    return this.showAndSave(
      'quietHours',
      () => ({start_hour: start_hour ?? null, end_hour: end_hour ?? null}),
      () => this.repository.updateQuietHours({start_hour, end_hour}),
    )
  }

  updateSchoolNotificationSetting(event: string, enabled: boolean) {
    return this.showAndSave(
      'schoolSettings',
      all => all.map(known => (known.event_key === event ? {...known, enabled} : known)),
      () => this.repository.updateSchoolNotificationSetting(event, enabled),
      event,
    )
  }

  async setSchoolNotificationSettings(events: readonly string[], enabled: boolean) {
    const others = this.state.schoolSettings.filter(
      known => events.includes(known.event_key) && known.enabled !== enabled,
    )
    await Promise.all(others.map(({event_key}) => this.updateSchoolNotificationSetting(event_key, enabled)))
  }
}
