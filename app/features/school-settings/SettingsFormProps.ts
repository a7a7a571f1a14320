import type {SchoolSettings, SchoolSettingsChanges} from '#/features/school-settings/SchoolSettingsRepository'

/** What each part of the page shows and changes. Nothing is saved before the user says so. */
export interface SettingsFormProps {
  settings: SchoolSettings
  change: (changes: SchoolSettingsChanges) => void
  canEdit: boolean
}
