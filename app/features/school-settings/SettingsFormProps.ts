import type {
  SchoolSettingsChanges,
  SchoolSettingsModel,
} from '#/school/school-settings/SchoolSettingsRepository'

/** The settings of a card, and how to change them. Nothing is saved before the user presses "Save". */
export interface SettingsFormProps {
  settings: SchoolSettingsModel
  change: (changes: SchoolSettingsChanges) => void
  canEdit: boolean
}
