import {View} from 'react-native'
import type {StudentCustomFieldType} from '#/api/types.generated'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {IconLine} from '#/components/IconLine'
import {LabelValueText} from '#/components/LabelValueText'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {customFieldLook, customFieldTypes} from '#/features/custom-fields/customFieldTypes'
import {
  type CustomFieldDefinition,
  StudentCustomFieldsCubit,
} from '#/features/custom-fields/StudentCustomFieldsCubit'
import {lockSimpleIcon} from '#/icons/lockSimpleIcon'
import {tagIcon} from '#/icons/tagIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {type PageScope, useHolder} from '#/state/useHolder'

/** Adds a field of the school's own, or renames the given one. */
export const openCustomFieldForm = (page: PageScope, field?: CustomFieldDefinition): Promise<unknown> =>
  openSheet(page, close => <CustomFieldEditorSheet field={field} onClose={close} />)

const types = Object.keys(customFieldTypes) as StudentCustomFieldType[]

interface CustomFieldEditorSheetProps {
  field: CustomFieldDefinition | undefined
  onClose: () => void
}

function CustomFieldEditorSheet({field, onClose}: CustomFieldEditorSheetProps) {
  const {t} = useTexts()
  const fields = useHolder(StudentCustomFieldsCubit)
  const opened = {name: field?.name ?? '', type: field?.field_type ?? 'TEXT'}
  const form = useForm(['custom-field-save', field?.id], opened, {
    isNew: !field,
    ...useShownList(fields, 'fields'),
    describe: one => [one.name, t(customFieldLook(one.field_type).label)],
  })
  const {name, type} = form.fields

  const save = async () => {
    const trimmed = name.trim()
    if (!trimmed) return showFieldRequiredWarning(t('customFields.name'))
    if (trimmed === field?.name) return onClose()
    if (field) await fields.renameField(field.id, trimmed)
    else await form.add(() => fields.createField({name: trimmed, field_type: type}))
    showAppSnackbar(t('customFields.saved'), 'success')
    onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t(field ? 'customFields.edit' : 'customFields.add')}
      onSave={save}
      onCancel={onClose}
    >
      <TextField
        isRequired
        label={t('customFields.name')}
        icon={tagIcon}
        value={name}
        onChange={name => form.change({name})}
        autoFocus={!field}
      />
      <View style={stacked.tight}>
        <LabelValueText text={t('customFields.typeLabel')} />
        <SegmentedChoice
          label={t('customFields.typeLabel')}
          value={type}
          onChange={type => form.change({type})}
          isDisabled={!!field}
          options={types.map(value => {
            const {icon, label} = customFieldLook(value)
            return {value, icon, label: t(label)}
          })}
        />
      </View>
      {field ? <IconLine icon={lockSimpleIcon} text={t('customFields.typeLocked')} /> : null}
    </FormSheet>
  )
}
