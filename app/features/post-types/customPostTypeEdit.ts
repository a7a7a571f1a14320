import type {PostTypeIconKey} from '#/api/types.generated'
import {changedFields} from '#/components/changedFields'
import type {ModuleIconChoice} from '#/features/parent-home/moduleUpdateOf'
import type {CustomPostType} from '#/features/post-types/AvailablePostTypesCubit'
import type {
  SchoolPostTypeCreateInput,
  SchoolPostTypeUpdateInput,
} from '#/features/post-types/operations.generated'

/** One of the school's own types, as its form holds it. */
export interface CustomPostTypeEdit {
  readonly arabicName: string
  readonly englishName: string
  readonly iconKey: PostTypeIconKey
  readonly showAsModule: boolean
  /** The icon on the parents' home; undefined while it has not been touched. */
  readonly moduleIcon: ModuleIconChoice | undefined
}

/** A name in both languages; an empty English one is none. */
export const nameOf = (arabicName: string, englishName: string) => {
  const en = englishName.trim()
  return {ar: arabicName.trim(), ...(en && {en})}
}

export const isSameName = (
  name: {readonly ar: string; readonly en: string | null},
  arabicName: string,
  englishName: string,
): boolean => !changedFields(name, {ar: arabicName, en: englishName})

function moduleIconOf({showAsModule, moduleIcon}: CustomPostTypeEdit) {
  if (!showAsModule || !moduleIcon) return undefined
  if (moduleIcon.fileId) return {module_icon_file_id: moduleIcon.fileId}
  return moduleIcon.iconKey ? {module_icon_key: moduleIcon.iconKey} : undefined
}

export const createInputOf = (edit: CustomPostTypeEdit): SchoolPostTypeCreateInput => ({
  name: nameOf(edit.arabicName, edit.englishName),
  icon_key: edit.iconKey,
  show_as_parent_module: edit.showAsModule,
  ...moduleIconOf(edit),
})

/** The changes of a type; undefined without any. */
export function updateInputOf(
  type: CustomPostType,
  edit: CustomPostTypeEdit,
): SchoolPostTypeUpdateInput | undefined {
  const {arabicName, englishName, iconKey, showAsModule, moduleIcon} = edit
  const isReset = showAsModule && moduleIcon && !moduleIcon.fileId && !moduleIcon.iconKey
  const changes = {
    ...(!isSameName(type.name, arabicName, englishName) && {name: nameOf(arabicName, englishName)}),
    ...(iconKey !== type.icon_key && {icon_key: iconKey}),
    ...(showAsModule !== type.show_as_parent_module && {show_as_parent_module: showAsModule}),
    ...moduleIconOf(edit),
    ...(isReset && {clear_module_icon: true}),
  }
  return Object.keys(changes).length > 0 ? {id: type.id, ...changes} : undefined
}
