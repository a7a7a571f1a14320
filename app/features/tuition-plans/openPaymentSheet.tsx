import {View} from 'react-native'
import {Button} from '#/components/Button'
import {changedFields} from '#/components/changedFields'
import {DateField} from '#/components/DateField'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldWarning} from '#/components/floating/snackbar'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedText} from '#/components/format/isolatedText'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {useToday} from '#/components/format/useNow'
import {InfoRow} from '#/components/InfoRow'
import {NumberField} from '#/components/NumberField'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useSelectableDays} from '#/components/useSelectableDays'
import {planAmountsOf} from '#/features/tuition-plans/planAmounts'
import {saveMoneyOf} from '#/features/tuition-plans/saveMoneyOf'
import {TuitionPlanDetailBloc} from '#/features/tuition-plans/TuitionPlanDetailBloc'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {hashIcon} from '#/icons/hashIcon'
import {noteIcon} from '#/icons/noteIcon'
import {trashIcon} from '#/icons/trashIcon'
import {userIcon} from '#/icons/userIcon'
import {less, sumOf} from '#/school/finance/money'
import {paymentMethodStyle, paymentMethods} from '#/school/finance/paymentMethods'
import type {TuitionPaymentInfo, TuitionPlanInfo} from '#/school/finance/records'
import {fullNameOf} from '#/session/fullNameOf'
import {hasPermission} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {studentNameOf} from '#/session/studentNameOf'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {columns, stacked} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolder, useHolderState, usePage} from '#/state/useHolder'

/** Records a payment for a plan, or corrects one. */
export const openPaymentSheet = (page: PageScope, plan: TuitionPlanInfo, payment?: TuitionPaymentInfo) =>
  openSheet(page, close =>
    payment && !hasPermission(service(SessionCubit).state, 'TUITION_MANAGE') ? (
      <PaymentDetails payment={payment} />
    ) : (
      <PaymentSheet plan={plan} payment={payment} onClose={close} />
    ),
  )

/** For users who may see payments, and not change them. */
function PaymentDetails({payment}: {payment: TuitionPaymentInfo}) {
  const texts = useTexts()
  const {t} = texts
  const {icon, label} = paymentMethodStyle(payment.payment_method)
  return (
    <View style={stacked.large}>
      <Text role="heading" variant="title">
        {formatAmount(payment.amount, texts)}
      </Text>
      <InfoRow icon={icon} label={t('payment.method')} value={label ? t(label) : '--'} />
      <InfoRow icon={calendarBlankIcon} label={t('Payment Date')} value={payment.payment_date.slice(0, 10)} />
      <InfoRow icon={calendarBlankIcon} label={t('Due Date')} value={payment.due_date?.slice(0, 10)} />
      <InfoRow icon={hashIcon} label={t('Receipt number')} value={payment.receipt_number} />
      <InfoRow icon={noteIcon} label={t('Notes')} value={payment.notes} />
      <InfoRow
        icon={userIcon}
        label={t('payment.recordedBy')}
        value={payment.recorded_by && fullNameOf(payment.recorded_by)}
      />
    </View>
  )
}

interface PaymentSheetProps {
  plan: TuitionPlanInfo
  payment: TuitionPaymentInfo | undefined
  onClose: () => void
}

function PaymentSheet({plan, payment, onClose}: PaymentSheetProps) {
  const texts = useTexts()
  const {t} = texts
  const detail = useHolder(TuitionPlanDetailBloc)
  const shown = useHolderState(detail, state => state.plan?.payments)
  const balance = useBalance(payment)
  const days = useSelectableDays()
  const today = useToday()
  const form = useForm(['payment-save', payment?.id ?? plan.id], draftOf(payment, today), {
    isNew: !payment,
    shown,
    list: () => detail.listPayments(plan.id),
    describe: one => [
      formatAmount(one.amount, texts),
      isolatedText(one.payment_date.slice(0, 10)),
      one.receipt_number && `${t('Receipt number')}: ${isolatedText(one.receipt_number)}`,
      one.recorded_by && fullNameOf(one.recorded_by),
    ],
  })
  const {fields: draft, change} = form

  const amountLabel = `${t('Amount')} (${t('currency.symbol')})`
  const record = async (amount: number) => {
    const {due_date, receipt_number, notes, ...fields} = fieldsOf(draft)
    await form.add(() =>
      detail.createPayment({
        ...{...fields, tuition_plan_id: plan.id, amount},
        due_date: due_date ?? undefined,
        receipt_number: receipt_number || undefined,
        notes: notes || undefined,
      }),
    )
  }
  const update = async (opened: TuitionPaymentInfo, amount: number) => {
    const changes = changedFields(fieldsOf(draftOf(opened, today)), {...fieldsOf(draft), amount})
    if (changes) await detail.updatePayment({id: opened.id, ...changes})
  }
  const save = async () => {
    const amount = parseDecimalInput(draft.amount)
    if (amount === undefined || amount <= 0) return showFieldWarning(amountLabel, t('Enter a valid amount'))
    if (!form.isAdded() && less(amount, balance) > 0.01) {
      return showFieldWarning(amountLabel, t('Amount exceeds remaining balance'))
    }
    const said = payment ? 'Payment updated successfully' : 'Payment recorded successfully'
    await saveMoneyOf(studentNameOf(plan), amount, said, () =>
      payment ? update(payment, amount) : record(amount),
    )
    onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t(payment ? 'Edit Payment' : 'Record Payment')}
      saveLabel={t(payment ? 'Save' : 'Record Payment')}
      onSave={save}
      onCancel={onClose}
    >
      <Balance amount={balance} />
      <NumberField
        isSum
        isRequired
        autoFocus={!payment}
        enterKeyHint="next"
        label={amountLabel}
        value={draft.amount}
        onChange={amount => change({amount})}
      />
      <SegmentedChoice
        label={t('payment.method')}
        options={methods.map(method => ({
          value: method,
          label: t(paymentMethods[method].label),
          icon: paymentMethods[method].icon,
        }))}
        value={draft.payment_method}
        onChange={payment_method => change({payment_method})}
      />
      <View style={[columns.medium, {flexWrap: 'wrap'}]}>
        <DateField
          isHalf
          {...days}
          label={t('Payment Date')}
          value={draft.payment_date}
          onChange={payment_date => change({payment_date})}
        />
        <DateField
          isHalf
          {...days}
          label={t('Due Date')}
          value={draft.due_date}
          onChange={due_date => change({due_date})}
          onClear={() => change({due_date: ''})}
        />
      </View>
      <TextField
        icon={hashIcon}
        label={t('Receipt number')}
        value={draft.receipt_number}
        onChange={receipt_number => change({receipt_number})}
      />
      <TextField label={t('Notes')} lines={2} value={draft.notes} onChange={notes => change({notes})} />
      {payment ? <DeleteButton plan={plan} payment={payment} onDeleted={onClose} /> : null}
    </FormSheet>
  )
}

const methods = ['CASH', 'BANK_TRANSFER', 'CHECK', 'ONLINE'] as const

interface PaymentDraft {
  readonly amount: string
  readonly payment_method: TuitionPaymentInfo['payment_method']
  readonly payment_date: string
  readonly due_date: string
  readonly receipt_number: string
  readonly notes: string
}

const draftOf = (payment: TuitionPaymentInfo | undefined, today: string): PaymentDraft => ({
  amount: payment?.amount.toFixed(2) ?? '',
  payment_method: payment ? payment.payment_method : 'CASH',
  payment_date: payment?.payment_date.slice(0, 10) ?? today,
  due_date: payment?.due_date?.slice(0, 10) ?? '',
  receipt_number: payment?.receipt_number ?? '',
  notes: payment?.notes ?? '',
})

/** All fields for the server, under its own names, so that a new one is sent with the others. */
const fieldsOf = (draft: PaymentDraft) => ({
  ...draft,
  amount: parseDecimalInput(draft.amount),
  due_date: draft.due_date || null,
  receipt_number: draft.receipt_number.trim(),
  notes: draft.notes.trim(),
})

/** The most that may be paid: the plan's balance, with the corrected payment's own amount. */
function useBalance(payment: TuitionPaymentInfo | undefined): number {
  const plan = useHolderState(useHolder(TuitionPlanDetailBloc), state => state.plan)
  if (!plan) return 0
  const recorded = plan.payments.find(({id}) => id === payment?.id)
  return sumOf([planAmountsOf(plan).remaining, recorded?.amount ?? 0])
}

function Balance({amount}: {amount: number}) {
  const texts = useTexts()
  const colors = useColors()
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        flexWrap: 'wrap',
        gap: space.small,
        padding: space.medium,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.brand, tinted),
      }}
    >
      <Text variant="label" grow="wrapping">
        {texts.t('REMAINING BALANCE')}
      </Text>
      <Text weight="bold">{formatAmount(amount, texts)}</Text>
    </View>
  )
}

interface DeleteButtonProps {
  plan: TuitionPlanInfo
  payment: TuitionPaymentInfo
  onDeleted: () => void
}

function DeleteButton({plan, payment, onDeleted}: DeleteButtonProps) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const detail = useHolder(TuitionPlanDetailBloc)
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: `${formatAmount(payment.amount, texts)} · ${isolatedText(payment.payment_date.slice(0, 10))}`,
      message: t('Are you sure you want to delete this payment?'),
      confirmLabel: t('Delete'),
    })
    if (!isSure) return
    await saveOnce('payment-delete', payment.id, async () => {
      await saveMoneyOf(studentNameOf(plan), payment.amount, 'payment.deleted', () =>
        detail.deletePayment(payment),
      )
      onDeleted()
    })
  }
  return (
    <Button
      isWide
      isDestructive
      look="tinted"
      icon={trashIcon}
      label={t('Delete Payment')}
      onPress={remove}
    />
  )
}
