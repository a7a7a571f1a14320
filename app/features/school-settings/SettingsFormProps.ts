import type {
  SchoolSettingsChanges,
  SchoolSettingsModel,
} from '#/school/school-settings/SchoolSettingsRepository'

/** What each part of the page shows and changes. Nothing is saved before the user says so. */
export interface SettingsFormProps {
  settings: SchoolSettingsModel
  change: (changes: SchoolSettingsChanges) => void
  canEdit: boolean
}
