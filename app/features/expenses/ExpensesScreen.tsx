import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {FilterPill} from '#/components/FilterPill'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedName} from '#/components/format/isolatedText'
import {useToday} from '#/components/format/useNow'
import {HolderList} from '#/components/HolderList'
import {PillRow} from '#/components/PillRow'
import {Screen} from '#/components/Screen'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {ExpenseRow} from '#/features/expenses/ExpenseRow'
import {ExpensesBloc} from '#/features/expenses/ExpensesBloc'
import {openExpenseForm} from '#/features/expenses/openExpenseForm'
import type {ExpenseInfo} from '#/features/expenses/records'
import {moneyIcon} from '#/icons/moneyIcon'
import {plusIcon} from '#/icons/plusIcon'
import {trendDownIcon} from '#/icons/trendDownIcon'
import {DayRangeFields} from '#/school/finance/DayRangeFields'
import {type DayRange, monthOf} from '#/school/finance/dayRange'
import {FinanceSummaryTile} from '#/school/finance/FinanceSummaryTile'
import {hasOwnerAccess, hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useSame} from '#/state/useSame'

/** The school's expenses in a period. */
export function ExpensesScreen() {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const expenses = useHolder(ExpensesBloc)
  const thisMonth = monthOf(useToday())
  const [chosen, setRange] = useState<DayRange>()
  const [typeId, setTypeId] = useState<string>()
  const range = useSame(chosen ?? thisMonth)
  const mayManage = hasPermission(session, 'EXPENSE_MANAGE')
  const hasTotals = hasOwnerAccess(session) || hasPermission(session, 'FINANCE_SUMMARY_VIEW')
  useFeedback(expenses)
  useLoad(() => expenses.loadTypes())
  useLoad(() => {
    void expenses.loadExpenses(range, typeId)
    if (hasTotals) void expenses.loadSummary(range, typeId)
  }, [range, typeId, hasTotals])
  const add = () => openExpenseForm(page)
  return (
    <Screen
      title={t('expense.list.title')}
      action={mayManage && <Button icon={plusIcon} label={t('expense.form.add')} onPress={add} />}
    >
      <HolderList
        holder={expenses}
        part="expenses"
        extras={hasTotals ? ['summary', 'types'] : ['types']}
        search={`${range.from} ${range.to} ${typeId}`}
        rowHeight={84}
        nameOf={({description, amount}) => `${description}, ${amount}`}
        intro={
          <View style={{gap: space.medium, paddingBottom: space.medium}}>
            <DayRangeFields range={range} onChange={setRange} />
            <TypePills value={typeId} onChange={setTypeId} />
            {hasTotals ? <Total /> : null}
          </View>
        }
        empty={{
          icon: moneyIcon,
          message: t('expense.list.empty'),
          ...(mayManage && {actionLabel: t('expense.form.add'), onAction: add}),
        }}
        footer={hasTotals && !typeId ? <ByType /> : undefined}
        row={expense => <Expense expense={expense} mayManage={mayManage} />}
      />
    </Screen>
  )
}

function Expense({expense, mayManage}: {expense: ExpenseInfo; mayManage: boolean}) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const expenses = useHolder(ExpensesBloc)
  if (!mayManage) return <ExpenseRow expense={expense} />
  const edit = () => openExpenseForm(page, expense)
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: `${isolatedName(expense.description)} · ${formatAmount(expense.amount, texts)}`,
      message: t('expense.form.deleteConfirm'),
      confirmLabel: t('Delete'),
    })
    if (!isSure) return
    await saveOnce('expense-delete', expense.id, async () => {
      await expenses.deleteExpense(expense.id)
      showAppSnackbar(t('Operation completed'), 'success')
    })
  }
  return (
    <ExpenseRow
      expense={expense}
      onPress={edit}
      trailing={<EditDeleteMenu onEdit={edit} onDelete={remove} />}
    />
  )
}

interface TypePillsProps {
  value: string | undefined
  onChange: (typeId: string | undefined) => void
}

function TypePills({value, onChange}: TypePillsProps) {
  const {t} = useTexts()
  const {types} = useHolderState(useHolder(ExpensesBloc))
  if (types.length === 0) return null
  return (
    <PillRow>
      <FilterPill
        label={t('expense.filter.allTypes')}
        isSelected={!value}
        onPress={() => onChange(undefined)}
      />
      {types.map(({id, name}) => (
        <FilterPill key={id} label={name} isSelected={id === value} onPress={() => onChange(id)} />
      ))}
    </PillRow>
  )
}

function Total() {
  const {t} = useTexts()
  const colors = useColors()
  const {summary} = useHolderState(useHolder(ExpensesBloc))
  if (summary?.restricted) return null
  return (
    <View style={{flexDirection: 'row'}}>
      <FinanceSummaryTile
        label={[t('expense.list.total'), summary && t('expense.count', {count: summary.count})]
          .filter(Boolean)
          .join(' · ')}
        amount={summary?.expenses_total}
        icon={trendDownIcon}
        color={colors.warmAccent}
      />
    </View>
  )
}

/** The sums by type, the largest first. */
function ByType() {
  const texts = useTexts()
  const {t} = texts
  const rows = useHolderState(useHolder(ExpensesBloc)).summary?.by_type ?? []
  if (rows.length < 2) return null
  return (
    <View style={{gap: space.small, paddingTop: space.larger}}>
      <Text role="heading" variant="subtitle">
        {t('expense.byType')}
      </Text>
      {rows.map(({expense_type, total, count}) => (
        <View key={expense_type.id} style={wrapped.small}>
          <Text grow="wrapping">{`${isolatedName(expense_type.name)} · ${t('expense.count', {count})}`}</Text>
          <Text weight="medium">{formatAmount(total, texts)}</Text>
        </View>
      ))}
    </View>
  )
}
