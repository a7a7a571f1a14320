import {useState} from 'react'
import {View} from 'react-native'
import type {PaymentStatus} from '#/api/types.generated'
import {Button} from '#/components/Button'
import {FilterPill} from '#/components/FilterPill'
import {useFeedback} from '#/components/floating/useFeedback'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedText} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import {HolderList} from '#/components/HolderList'
import {PageHead} from '#/components/PageHead'
import {PillRow} from '#/components/PillRow'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {useProgramReturn} from '#/components/useProgramReturn'
import {openOverdueReminderSheet} from '#/features/tuition-plans/openOverdueReminderSheet'
import {planAmountsOf} from '#/features/tuition-plans/planAmounts'
import {startAddPlan} from '#/features/tuition-plans/startAddPlan'
import {TuitionPlanCard} from '#/features/tuition-plans/TuitionPlanCard'
import {TuitionPlansBloc} from '#/features/tuition-plans/TuitionPlansBloc'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {hourglassIcon} from '#/icons/hourglassIcon'
import {plusIcon} from '#/icons/plusIcon'
import {receiptIcon} from '#/icons/receiptIcon'
import {tagIcon} from '#/icons/tagIcon'
import {userMinusIcon} from '#/icons/userMinusIcon'
import {walletIcon} from '#/icons/walletIcon'
import {FinanceSummaryTile} from '#/school/finance/FinanceSummaryTile'
import {sumOf} from '#/school/finance/money'
import {useShownYear} from '#/school/finance/useShownYear'
import {YearPills} from '#/school/finance/YearPills'
import {hasOwnerAccess, hasPermission, schoolManagementOn} from '#/session/permissions'
import {studentNameOf} from '#/session/studentNameOf'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The plans of a year, of all students or of one. */
export function TuitionPlansScreen({extra = {}}: ScreenProps<Pages['/supervisor/tuition-plans']>) {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const plans = useHolder(TuitionPlansBloc)
  const year = useShownYear(extra.academicYearId)
  const [search, setSearch] = useState('')
  const [payment_status, setStatus] = useState<PaymentStatus>()
  const student_user_id = extra.studentUserId || undefined
  const mayManage = hasPermission(session, 'TUITION_MANAGE')
  const hasTotals =
    !!student_user_id || hasOwnerAccess(session) || hasPermission(session, 'FINANCE_SUMMARY_VIEW')
  useFeedback(plans)
  useLoad(() => {
    if (!year.isKnown) return
    const filter = {academic_year_id: year.id, student_user_id, payment_status, search}
    void plans.loadPlans(filter)
    if (hasTotals) void plans.loadTotals(filter)
  }, [year.isKnown, year.id, student_user_id, payment_status, search, hasTotals])
  useLoad(() => student_user_id && plans.loadPlansOfStudent(student_user_id), [student_user_id])
  const reload = () => Promise.all([plans.reload('plans'), plans.reload('totals'), plans.reload('ofStudent')])
  useProgramReturn(() => void reload())

  const statuses = <StatusPills value={payment_status} onChange={setStatus} />
  const add = async () => {
    const student = {id: student_user_id, name: extra.studentName}
    const madeIn = await startAddPlan(page, {yearId: year.id, student})
    if (madeIn) year.choose(madeIn)
  }
  const yearName = year.name ?? extra.academicYearName
  const isNarrowed = !!payment_status || !!search.trim()
  return (
    <Screen
      title={[t('Tuition Plans'), yearName].filter(Boolean).join(' — ')}
      subtitle={extra.studentName}
      action={
        mayManage && (
          <Button icon={plusIcon} label={t(student_user_id ? 'Add a plan' : 'Assign fees')} onPress={add} />
        )
      }
    >
      {student_user_id ? (
        <PageHead>
          <PillRow>{statuses}</PillRow>
        </PageHead>
      ) : (
        <SearchBar hint={t('Search students...')} onSearch={setSearch} filters={statuses} />
      )}
      <HolderList
        holder={plans}
        part="plans"
        extras={student_user_id ? ['totals', 'ofStudent'] : hasTotals ? ['totals'] : []}
        search={`${search} ${payment_status} ${year.id}`}
        rowHeight={240}
        gap={space.medium}
        nameOf={plan => studentNameOf(plan)}
        intro={
          <View style={{gap: space.medium, paddingBottom: space.medium}}>
            {/* Hidden during a search, whose results are then seen above the keyboard. */}
            {student_user_id || search ? null : <TuitionMenuRow />}
            <YearPills year={year} />
            {hasTotals ? <Totals /> : null}
            <OwedForOtherYears yearId={year.id} />
          </View>
        }
        empty={{icon: receiptIcon, message: t(isNarrowed ? 'No results' : 'No fee records')}}
        row={plan => (
          <TuitionPlanCard
            plan={plan}
            onPress={() => service(Router).push('/supervisor/tuition-plans/detail', {planId: plan.id})}
          />
        )}
      />
    </Screen>
  )
}

const statuses = [
  [undefined, 'All', 'brand'],
  ['PAID', 'Paid', 'brand'],
  ['PARTIAL', 'Partially Paid', 'amber'],
  ['UNPAID', 'Unpaid', 'error'],
] as const

interface StatusPillsProps {
  value: PaymentStatus | undefined
  onChange: (status: PaymentStatus | undefined) => void
}

const StatusPills = ({value, onChange}: StatusPillsProps) => {
  const {t} = useTexts()
  const colors = useColors()
  return statuses.map(([status, label, color]) => (
    <FilterPill
      key={label}
      label={t(label)}
      color={colors[color]}
      isSelected={status === value}
      onPress={() => onChange(status)}
    />
  ))
}

/** The buttons for the other pages about fees. */
function TuitionMenuRow() {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  if (!schoolManagementOn(session) || !hasPermission(session, 'TUITION_VIEW')) return null
  return (
    <PillRow>
      <Button
        look="tinted"
        icon={tagIcon}
        label={t('Tuition fee types')}
        onPress={() => service(Router).push('/supervisor/tuition-templates')}
      />
      <Button
        look="tinted"
        icon={userMinusIcon}
        label={t('tuition.unbilled')}
        onPress={() => service(Router).push('/supervisor/tuition-unbilled')}
      />
      {hasPermission(session, 'TUITION_MANAGE') ? (
        <Button
          look="tinted"
          icon={bellRingingIcon}
          label={t('Overdue tuition reminders')}
          onPress={() => openOverdueReminderSheet(page)}
        />
      ) : null}
    </PillRow>
  )
}

/** A family that asks what it has to pay also means last year's rest. */
function OwedForOtherYears({yearId}: {yearId: string | undefined}) {
  const texts = useTexts()
  const colors = useColors()
  const {ofStudent} = useHolderState(useHolder(TuitionPlansBloc))
  const others = ofStudent.filter(plan => plan.academic_year_id !== yearId)
  const sums = [...new Set(others.map(plan => plan.academic_year.name))].flatMap(name => {
    const plans = others.filter(plan => plan.academic_year.name === name)
    const owed = sumOf(plans.map(plan => planAmountsOf(plan).remaining))
    return owed > 0 ? `${formatAmount(owed, texts)} (${isolatedText(name)})` : []
  })
  if (sums.length === 0) return null
  const text = texts.t('tuition.owedForOtherYears', {sums: listText(sums, texts)})
  return <TintedNoticeRow icon={hourglassIcon} color={colors.amber} text={text} />
}

function Totals() {
  const {t} = useTexts()
  const colors = useColors()
  const totals = useHolderState(useHolder(TuitionPlansBloc), state => state.totals)
  if (totals?.restricted) return null
  return (
    <View style={[columns.medium, {flexWrap: 'wrap'}]}>
      <FinanceSummaryTile
        label={t('Net Amount')}
        amount={totals?.net_amount}
        icon={walletIcon}
        color={colors.brand}
      />
      <FinanceSummaryTile
        label={t('Amount Remaining')}
        amount={totals?.outstanding_amount}
        icon={hourglassIcon}
        color={colors.amber}
      />
    </View>
  )
}
