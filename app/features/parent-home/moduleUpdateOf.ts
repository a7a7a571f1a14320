import {changedFields} from '#/components/changedFields'
import type {ParentHomeModuleUpdateInput} from '#/features/parent-home/operations.generated'
import type {ParentHomeModule} from '#/features/parent-home/ParentHomeModulesRepository'

/** One of the ready-made icons or a picture of the school's own; neither is the usual icon. */
export interface ModuleIconChoice {
  readonly iconKey?: string
  readonly fileId?: string
}

export interface ModuleEdit {
  readonly arabicName: string
  readonly englishName: string
  /** Undefined while it has not been touched. */
  readonly icon: ModuleIconChoice | undefined
}

/** The changes that make the module as the user wants it; undefined when it is so already. */
export function moduleUpdateOf(
  module: ParentHomeModule,
  edit: ModuleEdit,
  usualArabicName: string | undefined,
): ParentHomeModuleUpdateInput | undefined {
  const changes = {...labelChange(module, edit, usualArabicName), ...iconChange(module, edit.icon)}
  return Object.keys(changes).length > 0 ? {key: module.key, ...changes} : undefined
}

function labelChange(
  {kind, label}: ParentHomeModule,
  {arabicName, englishName}: ModuleEdit,
  usualArabicName: string | undefined,
): Partial<ParentHomeModuleUpdateInput> {
  if (kind !== 'CUSTOM_POST_TYPE' && arabicName === usualArabicName && !englishName) {
    return label ? {clear_label: true} : {}
  }
  if (label && !changedFields(label, {ar: arabicName, en: englishName})) return {}
  return {label: {ar: arabicName, ...(englishName && {en: englishName})}}
}

function iconChange(
  module: ParentHomeModule,
  icon: ModuleIconChoice | undefined,
): Partial<ParentHomeModuleUpdateInput> {
  if (!icon) return {}
  if (icon.fileId) return {icon_file_id: icon.fileId}
  if (icon.iconKey) {
    return icon.iconKey === module.icon_key && !module.icon_file_id ? {} : {icon_key: icon.iconKey}
  }
  return module.icon_key || module.icon_file_id ? {clear_icon: true} : {}
}
