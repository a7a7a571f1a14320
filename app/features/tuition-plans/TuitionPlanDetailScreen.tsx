import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {EmptyListView} from '#/components/EmptyListView'
import {FittingText} from '#/components/FittingText'
import {useFeedback} from '#/components/floating/useFeedback'
import {formatAmount} from '#/components/format/formatAmount'
import {HolderView} from '#/components/HolderView'
import {IconButton} from '#/components/IconButton'
import {RowName} from '#/components/rowName'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {SwitchRow} from '#/components/SwitchRow'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {useProgramReturn} from '#/components/useProgramReturn'
import {InstallmentTile} from '#/features/tuition-plans/InstallmentTile'
import {openInstallmentScheduleSheet} from '#/features/tuition-plans/openInstallmentScheduleSheet'
import {openPaymentSheet} from '#/features/tuition-plans/openPaymentSheet'
import {isPaidByDiscount, planAmountsOf} from '#/features/tuition-plans/planAmounts'
import {saveMoneyOf} from '#/features/tuition-plans/saveMoneyOf'
import {TuitionPaymentRow} from '#/features/tuition-plans/TuitionPaymentRow'
import {TuitionPlanDetailBloc} from '#/features/tuition-plans/TuitionPlanDetailBloc'
import {TuitionPlanDetailHeader} from '#/features/tuition-plans/TuitionPlanDetailHeader'
import {TuitionPlansBloc} from '#/features/tuition-plans/TuitionPlansBloc'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {moneyIcon} from '#/icons/moneyIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {plusIcon} from '#/icons/plusIcon'
import type {TuitionPlanWithPayments} from '#/school/finance/records'
import {hasPermission} from '#/session/permissions'
import {studentNameOf} from '#/session/studentNameOf'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

const useMayManage = () => hasPermission(useSession(), 'TUITION_MANAGE')

/** One student's plan with its balance, installments and payments. */
export function TuitionPlanDetailScreen({extra: {planId}}: ScreenProps<{readonly planId: string}>) {
  const {t} = useTexts()
  const detail = useHolder(TuitionPlanDetailBloc)
  const plan = useHolderState(detail, state => state.plan)
  const mayManage = useMayManage()
  useFeedback(detail)
  useFeedback(useHolder(TuitionPlansBloc))
  useLoad(() => detail.loadPlan(planId), [planId])
  useProgramReturn(() => void detail.reload('plan'))
  return (
    <Screen
      title={plan ? studentNameOf(plan) : t('Tuition Plans')}
      tabTitle={t('Tuition Plans')}
      actions={plan && mayManage && <Options plan={plan} />}
    >
      <HolderView holder={detail} parts={['plan']}>
        {() => plan && <Plan plan={plan} />}
      </HolderView>
    </Screen>
  )
}

function Options({plan}: {plan: TuitionPlanWithPayments}) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const plans = useHolder(TuitionPlansBloc)
  const leave = useLeavePage()
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: `${plan.template?.name ?? t('Custom plan')} · ${studentNameOf(plan)}`,
      message: t('Are you sure you want to delete this tuition plan?'),
      confirmLabel: t('Delete'),
    })
    if (!isSure) return
    await saveOnce('plan-delete', plan.id, async () => {
      const {net} = planAmountsOf(plan)
      await saveMoneyOf(studentNameOf(plan), net, 'Operation completed', () => plans.deletePlan(plan.id))
      leave()
    })
  }
  return (
    <EditDeleteMenu
      editLabel={t('Edit Tuition Plan')}
      onEdit={() => service(Router).push('/supervisor/tuition-plans/edit', plan)}
      onDelete={remove}
    />
  )
}

function Plan({plan}: {plan: TuitionPlanWithPayments}) {
  const {t} = useTexts()
  const page = usePage()
  const detail = useHolder(TuitionPlanDetailBloc)
  const mayManage = useMayManage()
  return (
    <>
      <TuitionPlanDetailHeader plan={plan} />
      {mayManage ? (
        <>
          <RemainingBalanceBanner plan={plan} />
          <SurfaceCard padding={space.medium}>
            <SwitchRow
              icon={bellRingingIcon}
              title={t('tuition.planNotifications')}
              detail={t('tuition.planNotificationsDesc')}
              value={plan.notifications_enabled}
              onChange={isOn => void detail.setNotifications(plan.id, isOn)}
            />
          </SurfaceCard>
        </>
      ) : null}
      {plan.installments.length > 0 ? <Schedule plan={plan} /> : null}
      <Text role="heading" variant="subtitle">
        {t('Payment History')}
      </Text>
      {plan.payments.length === 0 ? (
        <EmptyListView icon={moneyIcon} message={t('No payment history')} />
      ) : (
        plan.payments.map(payment => (
          <TuitionPaymentRow
            key={payment.id}
            payment={payment}
            onPress={() => openPaymentSheet(page, plan, payment)}
          />
        ))
      )}
    </>
  )
}

/** The balance and the button for a payment: most people open the page while somebody stands there and pays. */
function RemainingBalanceBanner({plan}: {plan: TuitionPlanWithPayments}) {
  const texts = useTexts()
  const colors = useColors()
  const page = usePage()
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        flexWrap: 'wrap',
        gap: space.medium,
        padding: space.large,
        borderRadius: corners.larger,
        backgroundColor: colors.asFill(colors.brand),
      }}
    >
      <View>
        <Text variant="label" tone="onFill">
          {texts.t('Amount Remaining')}
        </Text>
        <FittingText
          weight="bold"
          tone="onFill"
          size={24}
          room={290}
          text={formatAmount(planAmountsOf(plan).remaining, texts)}
        />
      </View>
      <View style={{borderRadius: corners.larger, backgroundColor: colors.surface}}>
        <Button
          look="plain"
          icon={plusIcon}
          label={texts.t('Add payment')}
          onPress={() => openPaymentSheet(page, plan)}
        />
      </View>
    </View>
  )
}

function Schedule({plan}: {plan: TuitionPlanWithPayments}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const mayManage = useMayManage()
  return (
    <>
      <View style={beside.small}>
        <View style={[wrapped.small, {flex: 1}]}>
          <Text role="heading" variant="subtitle" grow="wrapping">
            {t('Installment schedule')}
          </Text>
          {plan.overdue_amount > 0 ? (
            <StatusChip
              label={t('Overdue: {amount}', {amount: formatAmount(plan.overdue_amount, texts)})}
              color={colors.error}
            />
          ) : null}
        </View>
        {mayManage ? (
          <RowName name={t('Installment schedule')}>
            <IconButton
              icon={pencilSimpleIcon}
              size={20}
              label={t('Edit')}
              onPress={() => openInstallmentScheduleSheet(page, plan)}
            />
          </RowName>
        ) : null}
      </View>
      {plan.installments.map((installment, place) => (
        <InstallmentTile
          key={installment.id}
          installment={installment}
          isPaidByDiscount={isPaidByDiscount(plan, place)}
        />
      ))}
    </>
  )
}
