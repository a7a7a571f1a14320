import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {OwnKindCard} from '#/components/OwnKindCard'
import {Screen} from '#/components/Screen'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {customFieldLook} from '#/features/custom-fields/customFieldTypes'
import {openCustomFieldForm} from '#/features/custom-fields/openCustomFieldForm'
import {
  type CustomFieldDefinition,
  StudentCustomFieldsCubit,
} from '#/features/custom-fields/StudentCustomFieldsCubit'
import {plusIcon} from '#/icons/plusIcon'
import {textboxIcon} from '#/icons/textboxIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The server takes no more. */
const mostFields = 20

/** The school's own fields of its students' records. */
export function CustomFieldsSettingsScreen() {
  const {t} = useTexts()
  const page = usePage()
  const custom = useHolder(StudentCustomFieldsCubit)
  const {fields} = useHolderState(custom)
  useFeedback(custom)
  useLoad(() => custom.loadFields())
  const add = () => void openCustomFieldForm(page)
  return (
    <Screen
      title={t('customFields.title')}
      action={
        fields.length > 0 ? <Button icon={plusIcon} label={t('customFields.add')} onPress={add} /> : null
      }
    >
      <HolderList
        holder={custom}
        part="fields"
        rowHeight={76}
        empty={{
          icon: textboxIcon,
          message: t('customFields.empty'),
          detail: t('customFields.addHint'),
          actionLabel: t('customFields.add'),
          onAction: add,
        }}
        header={
          <View style={stacked.tiny}>
            <Text tone="muted">{t('customFields.addHint')}</Text>
            <Text variant="caption" weight="medium" tone="muted">
              {t('customFields.countOfMax', {count: fields.length, max: mostFields})}
            </Text>
          </View>
        }
        row={(field, handle) => <CustomFieldRow field={field} handle={handle} />}
        onMove={(from, to) => void custom.reorderFields(from, to)}
      />
    </Screen>
  )
}

function CustomFieldRow({field, handle}: {field: CustomFieldDefinition; handle: ReactNode}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const custom = useHolder(StudentCustomFieldsCubit)
  const {id, name, is_active} = field
  const {icon, label} = customFieldLook(field.field_type)
  const edit = () => void openCustomFieldForm(page, field)
  return (
    <OwnKindCard
      name={name}
      isActive={is_active}
      handle={handle}
      picture={<IconTile icon={icon} color={is_active ? colors.brand : colors.mutedText} />}
      detail={t(label)}
      onPress={edit}
      onEdit={edit}
      onActivate={isActive => void custom.setFieldActive(id, isActive)}
      deleteQuestion={t('customFields.deleteConfirm')}
      onDelete={() => void saveOnce('custom-field-delete', id, () => custom.deleteField(id))}
    />
  )
}
