import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {localizedTextFor} from '#/components/format/localizedTextFor'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {OwnKindCard} from '#/components/OwnKindCard'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import type {CustomPostType} from '#/features/post-types/AvailablePostTypesCubit'
import {CustomPostTypesCubit} from '#/features/post-types/CustomPostTypesCubit'
import {openCustomPostTypeForm} from '#/features/post-types/openCustomPostTypeForm'
import {postTypeIconKeyIcon} from '#/features/post-types/postTypeLook'
import {listDashesIcon} from '#/icons/listDashesIcon'
import {plusIcon} from '#/icons/plusIcon'
import {puzzlePieceIcon} from '#/icons/puzzlePieceIcon'
import {squaresFourIcon} from '#/icons/squaresFourIcon'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The server takes no more. */
const mostTypes = 5

/** The school's own types of announcement. */
export function CustomPostTypesScreen() {
  const {t, language} = useTexts()
  const page = usePage()
  const custom = useHolder(CustomPostTypesCubit)
  const {types} = useHolderState(custom)
  useFeedback(custom)
  useLoad(() => custom.loadTypes())
  const add = () => openCustomPostTypeForm(page)
  return (
    <Screen
      title={t('customTypes.title')}
      action={types.length > 0 ? <Button icon={plusIcon} label={t('customTypes.add')} onPress={add} /> : null}
    >
      <HolderList
        holder={custom}
        part="types"
        rowHeight={84}
        nameOf={({name}) => localizedTextFor(name, language)}
        empty={{
          icon: puzzlePieceIcon,
          message: t('customTypes.empty'),
          detail: t('customTypes.addHint'),
          actionLabel: t('customTypes.add'),
          onAction: add,
        }}
        header={
          <View style={stacked.tiny}>
            <Text tone="muted">{t('customTypes.addHint')}</Text>
            <Text variant="caption" tone="muted">
              {t('customTypes.countOfMax', {count: types.length, max: mostTypes})}
            </Text>
          </View>
        }
        row={(type, handle) => <CustomPostTypeRow type={type} handle={handle} />}
        onMove={(from, to) => custom.reorderTypes(from, to)}
      />
    </Screen>
  )
}

function CustomPostTypeRow({type, handle}: {type: CustomPostType; handle: ReactNode}) {
  const {t, language} = useTexts()
  const colors = useColors()
  const page = usePage()
  const custom = useHolder(CustomPostTypesCubit)
  const {id, is_active, subtypes} = type
  const name = localizedTextFor(type.name, language)
  const openSubtypes = async () => {
    await service(Router).push('/supervisor/custom-post-types/subtypes', {typeId: id, typeName: name})
    if (!custom.isClosed) await custom.loadTypes()
  }
  return (
    <OwnKindCard
      name={name}
      isActive={is_active}
      handle={handle}
      picture={
        <IconTile
          icon={postTypeIconKeyIcon(type.icon_key)}
          color={is_active ? colors.brand : colors.mutedText}
        />
      }
      detail={
        subtypes.length > 0
          ? t('customTypes.subtypesCount', {count: subtypes.length})
          : t('customTypes.noSubtypes')
      }
      chips={
        type.show_as_parent_module ? (
          <StatusChip
            isDense
            icon={squaresFourIcon}
            label={t('customTypes.modulePill')}
            color={colors.brand}
          />
        ) : null
      }
      onPress={() => void openSubtypes()}
      onEdit={() => void openCustomPostTypeForm(page, type)}
      onActivate={isActive => void custom.setTypeActive(id, isActive)}
      deleteQuestion={t('customTypes.deleteConfirm')}
      onDelete={() => void custom.deleteType(id)}
      actions={[
        {
          icon: listDashesIcon,
          label: t('customTypes.subtypesTitle'),
          onPress: () => void openSubtypes(),
        },
      ]}
    />
  )
}
