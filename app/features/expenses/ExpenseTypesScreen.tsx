import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {ExpenseTypesBloc} from '#/features/expenses/ExpenseTypesBloc'
import {openExpenseTypeForm} from '#/features/expenses/openExpenseTypeForm'
import type {ExpenseTypeInfo} from '#/features/expenses/records'
import {useDeleteExpenseType} from '#/features/expenses/useDeleteExpenseType'
import {pauseIcon} from '#/icons/pauseIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {playIcon} from '#/icons/playIcon'
import {plusIcon} from '#/icons/plusIcon'
import {receiptIcon} from '#/icons/receiptIcon'
import {trashIcon} from '#/icons/trashIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useLoad, usePage} from '#/state/useHolder'

/** The types by which expenses are grouped. */
export function ExpenseTypesScreen() {
  const {t} = useTexts()
  const page = usePage()
  const types = useHolder(ExpenseTypesBloc)
  const mayManage = hasPermission(useSession(), 'EXPENSE_MANAGE')
  useFeedback(types)
  useLoad(() => types.loadTypes())
  const add = () => openExpenseTypeForm(page)
  return (
    <Screen
      title={t('expense.types.title')}
      action={mayManage && <Button icon={plusIcon} label={t('expense.types.add')} onPress={add} />}
    >
      <HolderList
        holder={types}
        part="types"
        header={
          <View style={{paddingBottom: space.medium}}>
            <Text variant="caption" tone="muted">
              {t('expense.types.hint')}
            </Text>
          </View>
        }
        empty={{
          icon: receiptIcon,
          message: t('expense.types.empty'),
          detail: t('expense.types.hint'),
          ...(mayManage && {actionLabel: t('expense.types.add'), onAction: add}),
        }}
        row={type => <ExpenseTypeRow type={type} mayManage={mayManage} />}
      />
    </Screen>
  )
}

function ExpenseTypeRow({type, mayManage}: {type: ExpenseTypeInfo; mayManage: boolean}) {
  const {t} = useTexts()
  const colors = useColors()
  const {name, is_active, expenses_count: count} = type
  return (
    <SurfaceCard padding={space.medium} trailing={mayManage && <Options type={type} />}>
      <View style={beside.medium}>
        <IconTile icon={receiptIcon} size={40} color={is_active ? colors.brand : colors.mutedText} />
        <View style={{flex: 1}}>
          <View style={[wrapped.small, {rowGap: 0}]}>
            <Text weight="medium" tone={is_active ? 'text' : 'muted'} numberOfLines={2}>
              {name}
            </Text>
            {is_active ? null : (
              <StatusChip isDense label={t('expense.types.inactive')} color={colors.mutedText} />
            )}
          </View>
          <Text variant="caption" tone="muted">
            {t('expense.count', {count})}
          </Text>
        </View>
      </View>
    </SurfaceCard>
  )
}

function Options({type}: {type: ExpenseTypeInfo}) {
  const {t} = useTexts()
  const page = usePage()
  const types = useHolder(ExpenseTypesBloc)
  const remove = useDeleteExpenseType()
  const {id, is_active} = type
  const turn = () => saveOnce('expense-type-save', id, () => types.updateType({id, is_active: !is_active}))
  return (
    <MoreOptionsButton
      items={[
        {icon: pencilSimpleIcon, label: t('Edit'), onPress: () => openExpenseTypeForm(page, type)},
        is_active
          ? {icon: pauseIcon, label: t('expense.types.deactivate'), onPress: turn}
          : {icon: playIcon, label: t('expense.types.activate'), onPress: turn},
        {icon: trashIcon, label: t('Delete'), onPress: () => remove(type), isDestructive: true},
      ]}
    />
  )
}
