import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {openDialog} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {ExpenseTypesBloc} from '#/features/expenses/ExpenseTypesBloc'
import type {ExpenseTypeInfo} from '#/features/expenses/records'
import {failureCodeOf} from '#/session/AppException'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {type PageScope, useHolder, usePage} from '#/state/useHolder'

/** Deletes a type of expense. Its expenses are moved to another type first. */
export function useDeleteExpenseType() {
  const {t} = useTexts()
  const page = usePage()
  const types = useHolder(ExpenseTypesBloc)

  const replace = async ({id, name}: ExpenseTypeInfo) => {
    const others = types.state.types.filter(type => type.id !== id)
    const replacementId = await showReplacementDialog(page, name, others)
    if (replacementId) await types.deleteType(id, replacementId)
  }
  const remove = async (type: ExpenseTypeInfo) => {
    try {
      await types.deleteType(type.id)
    } catch (error) {
      // Somebody has recorded an expense meanwhile.
      if (failureCodeOf(error) !== 'EXPENSE_TYPE_HAS_EXPENSES') throw error
      keepFromTelling(error)
      await replace(type)
    }
  }
  return async (type: ExpenseTypeInfo) => {
    const isSure = await confirmDeletion(page, {
      subject: type.name,
      message: t('expense.types.deleteConfirm'),
      confirmLabel: t('Delete'),
    })
    if (!isSure) return
    const act = type.expenses_count > 0 ? replace : remove
    await saveOnce('expense-type-delete', type.id, () => act(type))
  }
}

const showReplacementDialog = (
  page: PageScope,
  name: string,
  others: readonly ExpenseTypeInfo[],
): Promise<string | undefined> =>
  openDialog<string>(page, close => (
    <ExpenseTypeReplacementDialog name={name} others={others} onAnswer={close} />
  ))

interface ExpenseTypeReplacementDialogProps {
  /** The type that is deleted. */
  name: string
  others: readonly ExpenseTypeInfo[]
  onAnswer: (replacementId?: string) => void
}

function ExpenseTypeReplacementDialog({name, others, onAnswer}: ExpenseTypeReplacementDialogProps) {
  const {t} = useTexts()
  const [chosenId, choose] = useState<string>()
  const labelOf = (type: ExpenseTypeInfo) =>
    type.is_active ? type.name : `${type.name} (${t('expense.types.inactive')})`
  return (
    <View style={{flexShrink: 1, gap: space.large}}>
      <Text role="heading" variant="title">
        {t('expense.types.replacementTitle')}
      </Text>
      <Text weight="bold">{name}</Text>
      {others.length > 0 ? (
        <SheetScroll>
          <SegmentedChoice
            label={t('expense.types.replacementTitle')}
            options={others.map(type => ({value: type.id, label: labelOf(type)}))}
            value={chosenId}
            onChange={id => choose(id)}
          />
        </SheetScroll>
      ) : (
        <Text tone="muted">{t('expense.types.replacementNone')}</Text>
      )}
      <View style={[columns.small, {justifyContent: 'flex-end', flexWrap: 'wrap'}]}>
        <Button look="plain" label={t('Cancel')} onPress={() => onAnswer()} />
        {others.length > 0 ? (
          <Button
            isDestructive
            look="plain"
            label={t('expense.types.replacementConfirm')}
            isDisabled={!chosenId}
            onPress={() => onAnswer(chosenId)}
          />
        ) : null}
      </View>
    </View>
  )
}
