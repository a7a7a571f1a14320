import {View} from 'react-native'
import {Button} from '#/components/Button'
import {FormSheet} from '#/components/FormSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {ModuleIconPreview} from '#/features/parent-home/ModuleIconPreview'
import {moduleIconKey, moduleLabelKey} from '#/features/parent-home/moduleIcons'
import {type ModuleEdit, type ModuleIconChoice, moduleUpdateOf} from '#/features/parent-home/moduleUpdateOf'
import type {ParentHomeModuleUpdateInput} from '#/features/parent-home/operations.generated'
import {ParentHomeModulesCubit} from '#/features/parent-home/ParentHomeModulesCubit'
import type {ParentHomeModule} from '#/features/parent-home/ParentHomeModulesRepository'
import {showModuleIconPicker} from '#/features/parent-home/showModuleIconPicker'
import {arrowsClockwiseIcon} from '#/icons/arrowsClockwiseIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {useHolder, usePage} from '#/state/useHolder'

/** Gives a module of the parents' home another name and picture. */
export function ParentModuleEditSheet({module, onClose}: {module: ParentHomeModule; onClose: () => void}) {
  const {t, word} = useTexts()
  const home = useHolder(ParentHomeModulesCubit)
  const {arabicTexts} = home.state
  const isBuiltIn = module.kind !== 'CUSTOM_POST_TYPE'
  const usualName = isBuiltIn ? arabicTexts?.word(moduleLabelKey(module.key)) : undefined
  const form = useForm<ModuleEdit>(['parent-module-save', module.key], {
    arabicName: module.label?.ar ?? usualName ?? '',
    englishName: module.label?.en ?? '',
    icon: undefined,
  })
  const {arabicName, englishName, icon} = form.fields

  async function send(update: ParentHomeModuleUpdateInput | undefined) {
    if (update) {
      await home.updateModule(update)
      showAppSnackbar(t('settings.parentModules.saved'), 'success')
    }
    onClose()
  }
  async function save() {
    const edit = {arabicName: arabicName.trim(), englishName: englishName.trim(), icon}
    if (!edit.arabicName) return showFieldRequiredWarning(t('settings.parentModules.labelAr'))
    await send(moduleUpdateOf(module, edit, usualName))
  }
  const restoreDefault = () => {
    const {key, label, icon_key, icon_file_id} = module
    const isChanged = label || icon_key || icon_file_id
    return send(isChanged ? {key, clear_icon: true, clear_label: true} : undefined)
  }

  return (
    <FormSheet form={form} title={t('settings.parentModules.editTitle')} onSave={save} onCancel={onClose}>
      <Text tone="muted">
        {isBuiltIn ? word(moduleLabelKey(module.key)) : t('settings.parentModules.customTypeRow')}
      </Text>
      <IconField module={module} choice={icon} onChoose={icon => form.change({icon})} />
      <TextField
        label={t('settings.parentModules.labelAr')}
        isRequired
        enterKeyHint="next"
        value={arabicName}
        onChange={arabicName => form.change({arabicName})}
      />
      <TextField
        label={t('settings.parentModules.labelEn')}
        value={englishName}
        onChange={englishName => form.change({englishName})}
      />
      <Button
        look="plain"
        isFlush
        icon={arrowsClockwiseIcon}
        label={t('settings.parentModules.restoreDefault')}
        onPress={() => void form.save(restoreDefault)}
      />
    </FormSheet>
  )
}

interface IconFieldProps {
  module: ParentHomeModule
  /** What the user has picked in place of the module's present icon. */
  choice: ModuleIconChoice | undefined
  onChoose: (choice: ModuleIconChoice) => void
}

function IconField({module, choice, onChoose}: IconFieldProps) {
  const {t} = useTexts()
  const page = usePage()
  const {icon_key, icon_file_id} = module
  const shown = choice ?? {...(icon_key && {iconKey: icon_key}), ...(icon_file_id && {fileId: icon_file_id})}
  const pick = async () => {
    const resetLabel = t('settings.parentModules.restoreDefault')
    const picked = await showModuleIconPicker(page, {current: shown, resetLabel})
    if (picked) onChoose(picked)
  }
  return (
    <View style={beside.large}>
      <ModuleIconPreview size={56} {...shown} fallbackKey={moduleIconKey(module.key)} />
      <View style={{flex: 1, alignItems: 'flex-start'}}>
        <Text variant="label">{t('settings.parentModules.icon')}</Text>
        <Button look="plain" isFlush label={t('settings.parentModules.changeIcon')} onPress={pick} />
      </View>
    </View>
  )
}
