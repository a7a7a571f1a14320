import type {ReactNode} from 'react'
import {Button} from '#/components/Button'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {localizedTextFor} from '#/components/format/localizedTextFor'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {OwnKindCard} from '#/components/OwnKindCard'
import {Screen} from '#/components/Screen'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import type {CustomPostSubtype} from '#/features/post-types/AvailablePostTypesCubit'
import {CustomPostTypesCubit, subtypesIn} from '#/features/post-types/CustomPostTypesCubit'
import {isSameName, nameOf} from '#/features/post-types/customPostTypeEdit'
import {plusIcon} from '#/icons/plusIcon'
import {tagIcon} from '#/icons/tagIcon'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

export interface SubtypesOf {
  readonly typeId: string
  /** The title until the type has been loaded. */
  readonly typeName?: string | undefined
}

/** The subtypes of one of the school's own types of announcements. */
export function CustomPostSubtypesScreen({extra: {typeId, typeName}}: ScreenProps<SubtypesOf>) {
  const {t, language} = useTexts()
  const page = usePage()
  const custom = useHolder(CustomPostTypesCubit)
  const {types, loads} = useHolderState(custom)
  useFeedback(custom)
  useLoad(() => custom.loadTypes())
  const type = types.find(({id}) => id === typeId)
  const name = type ? localizedTextFor(type.name, language) : typeName
  const add = () => openSubtypeForm(page, typeId)
  const isGone = loads.types?.status === 'success' && !type
  return (
    <Screen
      title={name ?? t('customTypes.subtypesTitle')}
      subtitle={name && t('customTypes.subtypesTitle')}
      action={
        type && type.subtypes.length > 0 ? (
          <Button icon={plusIcon} label={t('customTypes.subtypeAdd')} onPress={add} />
        ) : null
      }
    >
      <HolderList
        holder={custom}
        part="types"
        rowHeight={64}
        select={all => subtypesIn(all, typeId)}
        nameOf={subtype => localizedTextFor(subtype.name, language)}
        empty={
          isGone
            ? 'No results'
            : {
                icon: tagIcon,
                message: t('customTypes.subtypesEmpty'),
                detail: t('customTypes.subtypesHint'),
                actionLabel: t('customTypes.subtypeAdd'),
                onAction: add,
              }
        }
        header={<Text tone="muted">{t('customTypes.subtypesHint')}</Text>}
        row={(subtype, handle) => <CustomPostSubtypeRow subtype={subtype} handle={handle} />}
        onMove={(from, to) => custom.reorderSubtypes(typeId, from, to)}
      />
    </Screen>
  )
}

interface CustomPostSubtypeRowProps {
  subtype: CustomPostSubtype
  handle: ReactNode
}

function CustomPostSubtypeRow({subtype, handle}: CustomPostSubtypeRowProps) {
  const {t, language} = useTexts()
  const colors = useColors()
  const page = usePage()
  const custom = useHolder(CustomPostTypesCubit)
  const {id, is_active, post_type_id} = subtype
  return (
    <OwnKindCard
      name={localizedTextFor(subtype.name, language)}
      isActive={is_active}
      handle={handle}
      picture={
        <Icon icon={tagIcon} size={20} color={colors.asText(is_active ? colors.brand : colors.mutedText)} />
      }
      onEdit={() => void openSubtypeForm(page, post_type_id, subtype)}
      onActivate={isActive => void custom.updateSubtype({id, is_active: isActive})}
      deleteQuestion={t('customTypes.subtypeDeleteConfirm')}
      onDelete={() => void custom.deleteSubtype(id)}
    />
  )
}

/** Adds a subtype to a type, or renames the given one. */
const openSubtypeForm = (page: PageScope, typeId: string, subtype?: CustomPostSubtype) =>
  openSheet(page, close => <CustomPostSubtypeForm typeId={typeId} subtype={subtype} onClose={close} />)

interface CustomPostSubtypeFormProps {
  typeId: string
  subtype: CustomPostSubtype | undefined
  onClose: () => void
}

function CustomPostSubtypeForm({typeId, subtype, onClose}: CustomPostSubtypeFormProps) {
  const {t} = useTexts()
  const custom = useHolder(CustomPostTypesCubit)
  const opened = {arabicName: subtype?.name.ar ?? '', englishName: subtype?.name.en ?? ''}
  const form = useForm(['post-subtype-save', subtype?.id ?? typeId], opened, {
    isNew: !subtype,
    shown: subtypesIn(useHolderState(custom).types, typeId),
    list: async () => subtypesIn(await custom.fetchAgain('types'), typeId),
    describe: ({name}) => [name.ar, name.en],
  })
  const {arabicName, englishName} = form.fields
  async function save() {
    if (!arabicName.trim()) return showFieldRequiredWarning(t('customTypes.nameAr'))
    if (subtype && isSameName(subtype.name, arabicName, englishName)) return onClose()
    const name = nameOf(arabicName, englishName)
    if (subtype) await custom.updateSubtype({id: subtype.id, name})
    else await form.add(() => custom.createSubtype({post_type_id: typeId, name}))
    showAppSnackbar(t('customTypes.subtypeSaved'), 'success')
    onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t(subtype ? 'customTypes.subtypeEdit' : 'customTypes.subtypeAdd')}
      onSave={save}
      onCancel={onClose}
    >
      <TextField
        label={t('customTypes.nameAr')}
        isRequired
        value={arabicName}
        onChange={arabicName => form.change({arabicName})}
        autoFocus
      />
      <TextField
        label={t('customTypes.nameEn')}
        value={englishName}
        onChange={englishName => form.change({englishName})}
      />
    </FormSheet>
  )
}
