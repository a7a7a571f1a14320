import {View} from 'react-native'
import {Button} from '#/components/Button'
import {FilterPill} from '#/components/FilterPill'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {RowText} from '#/components/RowText'
import {SwitchRow} from '#/components/SwitchRow'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {ModuleIconPreview} from '#/features/parent-home/ModuleIconPreview'
import {moduleIconLabelKey} from '#/features/parent-home/moduleIcons'
import type {ModuleIconChoice} from '#/features/parent-home/moduleUpdateOf'
import {showModuleIconPicker} from '#/features/parent-home/showModuleIconPicker'
import type {CustomPostType} from '#/features/post-types/AvailablePostTypesCubit'
import {CustomPostTypesCubit} from '#/features/post-types/CustomPostTypesCubit'
import {type CustomPostTypeEdit, createInputOf, updateInputOf} from '#/features/post-types/customPostTypeEdit'
import {postTypeIconKeyIcon} from '#/features/post-types/postTypeLook'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {type PageScope, useHolder, usePage} from '#/state/useHolder'

/** Adds a type of the school's own, or changes the given one. */
export const openCustomPostTypeForm = (page: PageScope, type?: CustomPostType): Promise<unknown> =>
  openSheet(page, close => <CustomPostTypeForm type={type} onClose={close} />)

const iconKeys = ['NOTE', 'STAR', 'FLAG', 'MEGAPHONE', 'LIGHTBULB'] as const

function CustomPostTypeForm({type, onClose}: {type: CustomPostType | undefined; onClose: () => void}) {
  const {t} = useTexts()
  const custom = useHolder(CustomPostTypesCubit)
  const opened: CustomPostTypeEdit = {
    arabicName: type?.name.ar ?? '',
    englishName: type?.name.en ?? '',
    iconKey: type?.icon_key ?? 'NOTE',
    showAsModule: type?.show_as_parent_module ?? false,
    moduleIcon: undefined,
  }
  const form = useForm(['post-type-save', type?.id], opened, {
    isNew: !type,
    ...useShownList(custom, 'types'),
    describe: ({name}) => [name.ar, name.en],
  })
  const {fields: edit, change} = form

  async function save() {
    if (!edit.arabicName.trim()) return showFieldRequiredWarning(t('customTypes.nameAr'))
    const changes = type && updateInputOf(type, edit)
    if (changes) await custom.updateType(changes)
    if (!type) await form.add(() => custom.createType(createInputOf(edit)))
    if (changes || !type) showAppSnackbar(t('customTypes.saved'), 'success')
    onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t(type ? 'customTypes.edit' : 'customTypes.add')}
      onSave={save}
      onCancel={onClose}
    >
      <TextField
        label={t('customTypes.nameAr')}
        isRequired
        value={edit.arabicName}
        onChange={arabicName => change({arabicName})}
        autoFocus={!type}
      />
      <TextField
        label={t('customTypes.nameEn')}
        value={edit.englishName}
        onChange={englishName => change({englishName})}
      />
      <View style={stacked.small}>
        <Text variant="label">{t('customTypes.icon')}</Text>
        <View role="group" aria-label={t('customTypes.icon')} style={wrapped.small}>
          {iconKeys.map(iconKey => (
            <FilterPill
              key={iconKey}
              icon={postTypeIconKeyIcon(iconKey)}
              label={t(`customTypes.preset.${iconKey}`)}
              isSelected={iconKey === edit.iconKey}
              onPress={() => change({iconKey})}
            />
          ))}
        </View>
      </View>
      <SwitchRow
        title={t('customTypes.showAsModule')}
        detail={t('customTypes.showAsModuleHint')}
        value={edit.showAsModule}
        onChange={showAsModule => change({showAsModule})}
      />
      {edit.showAsModule ? (
        <ModuleIconField
          icon={edit.moduleIcon ?? savedModuleIcon(type)}
          typeIcon={`preset_${edit.iconKey.toLowerCase()}`}
          onChoose={moduleIcon => change({moduleIcon})}
        />
      ) : null}
    </FormSheet>
  )
}

const savedModuleIcon = (type: CustomPostType | undefined): ModuleIconChoice => ({
  ...(type?.module_icon_key && {iconKey: type.module_icon_key}),
  ...(type?.module_icon_file_id && {fileId: type.module_icon_file_id}),
})

interface ModuleIconFieldProps {
  icon: ModuleIconChoice
  /** Shown while the module has no icon of its own. */
  typeIcon: string
  onChoose: (icon: ModuleIconChoice) => void
}

function ModuleIconField({icon, typeIcon, onChoose}: ModuleIconFieldProps) {
  const {t, word} = useTexts()
  const isLarge = useIsTextLarge()
  const page = usePage()
  const {fileId, iconKey} = icon
  const label = fileId
    ? t('settings.parentModules.iconUpload')
    : iconKey
      ? word(moduleIconLabelKey(iconKey))
      : t('customTypes.useTypeIcon')
  const pick = async () => {
    const resetLabel = t('customTypes.useTypeIcon')
    const picked = await showModuleIconPicker(page, {current: icon, resetLabel})
    if (picked) onChoose(picked)
  }
  return (
    <View style={beside.large}>
      <ModuleIconPreview size={48} {...icon} fallbackKey={typeIcon} />
      <RowText
        end={
          <Button
            look="plain"
            isFlush={isLarge}
            label={t('settings.parentModules.changeIcon')}
            onPress={() => void pick()}
          />
        }
      >
        <Text variant="label">{t('customTypes.moduleIcon')}</Text>
        <Text variant="caption" tone="muted">
          {label}
        </Text>
      </RowText>
    </View>
  )
}
