import {useState} from 'react'
import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {useToday} from '#/components/format/useNow'
import {HolderList} from '#/components/HolderList'
import {IconLine} from '#/components/IconLine'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {Text} from '#/components/Text'
import {ExpenseRow} from '#/features/expenses/ExpenseRow'
import type {ExpenseInfo} from '#/features/expenses/records'
import {FinanceIncomeRow} from '#/features/finance-summary/FinanceIncomeRow'
import {FinanceSummaryCubit, type IncomeEntry} from '#/features/finance-summary/FinanceSummaryCubit'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {moneyIcon} from '#/icons/moneyIcon'
import {trendDownIcon} from '#/icons/trendDownIcon'
import {trendUpIcon} from '#/icons/trendUpIcon'
import {walletIcon} from '#/icons/walletIcon'
import {warningIcon} from '#/icons/warningIcon'
import {DayRangeFields} from '#/school/finance/DayRangeFields'
import {type DayRange, monthOf} from '#/school/finance/dayRange'
import {FinanceSummaryTile} from '#/school/finance/FinanceSummaryTile'
import {hasPermission} from '#/session/permissions'
import {studentNameOf} from '#/session/studentNameOf'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {equalValues} from '#/state/equalValues'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'
import {useSame} from '#/state/useSame'

type FinanceTab = 'income' | 'expenses'
type Entry = IncomeEntry | ExpenseInfo

/** The school's income and expenses in a period, and the difference. */
export function FinanceSummaryScreen() {
  const {t} = useTexts()
  const summary = useHolder(FinanceSummaryCubit)
  const thisMonth = monthOf(useToday())
  const [chosen, setRange] = useState<DayRange>()
  const [chosenTab, setTab] = useState<FinanceTab>('income')
  const range = useSame(chosen ?? thisMonth)
  const seesExpenses = hasPermission(useSession(), 'EXPENSE_MANAGE')
  const tab = seesExpenses ? chosenTab : 'income'
  useLoad(() => summary.loadPeriod(range, seesExpenses), [range, seesExpenses])

  const intro = (
    <View style={{gap: space.medium, paddingBottom: space.medium}}>
      <View style={beside.medium}>
        <Text weight="medium" grow>
          {t('finance.summary.range')}
        </Text>
        <FilterPill
          label={t('finance.summary.thisMonth')}
          isSelected={equalValues(range, thisMonth)}
          onPress={() => setRange(undefined)}
        />
      </View>
      <DayRangeFields range={range} onChange={setRange} />
      <Totals />
      {seesExpenses ? (
        <SegmentedChoice
          label={t('finance.summary.title')}
          options={[
            {value: 'income', label: t('finance.summary.income'), icon: trendUpIcon},
            {value: 'expenses', label: t('finance.summary.expenses'), icon: trendDownIcon},
          ]}
          value={tab}
          onChange={setTab}
        />
      ) : (
        <Text role="heading" variant="subtitle">
          {t('finance.summary.income')}
        </Text>
      )}
    </View>
  )
  // Both tabs draw one list: its place stays, and for a moment it still has the other tab's rows.
  const shared = {
    holder: summary,
    extras: ['totals'] as const,
    intro,
    rowHeight: 76,
    nameOf: (entry: Entry) =>
      'description' in entry ? entry.description : studentNameOf(entry.tuition_plan),
    row: (entry: Entry) =>
      'description' in entry ? <ExpenseRow expense={entry} /> : <FinanceIncomeRow entry={entry} />,
  }
  return (
    <Screen title={t('finance.summary.title')}>
      {tab === 'income' ? (
        <HolderList
          {...shared}
          part="income"
          empty={{icon: handCoinsIcon, message: t('finance.summary.emptyIncome')}}
        />
      ) : (
        <HolderList {...shared} part="expenses" empty={{icon: moneyIcon, message: t('expense.list.empty')}} />
      )}
    </Screen>
  )
}

function Totals() {
  const {t} = useTexts()
  const colors = useColors()
  const summary = useHolder(FinanceSummaryCubit)
  const {totals} = useHolderState(summary)
  const isLoss = totals !== undefined && totals.net < 0
  return (
    <>
      <View style={[columns.medium, {flexWrap: 'wrap'}]}>
        <FinanceSummaryTile
          label={t('finance.summary.income')}
          amount={totals?.income_total}
          icon={trendUpIcon}
          color={colors.success}
        />
        <FinanceSummaryTile
          label={t('finance.summary.expenses')}
          amount={totals?.expenses_total}
          icon={trendDownIcon}
          color={colors.error}
        />
      </View>
      <View style={{flexDirection: 'row'}}>
        <FinanceSummaryTile
          label={t('finance.summary.net')}
          amount={totals?.net}
          icon={isLoss ? warningIcon : walletIcon}
          color={isLoss ? colors.error : colors.success}
        />
      </View>
      <IconLine text={t('finance.summary.hint')} />
    </>
  )
}
