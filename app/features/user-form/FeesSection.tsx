import {View} from 'react-native'
import {Button} from '#/components/Button'
import {ErrorNotice} from '#/components/ErrorNotice'
import {FieldProblem} from '#/components/FieldProblem'
import {FoldingSection} from '#/components/FoldingSection'
import {openSheet} from '#/components/floating/openSheet'
import {formatAmount} from '#/components/format/formatAmount'
import {Icon} from '#/components/Icon'
import {NumberField} from '#/components/NumberField'
import {PickerSheet} from '#/components/PickerSheet'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {FeeKindBadge} from '#/features/fee-types/FeeKindBadge'
import {FeeYearChip} from '#/features/fee-types/FeeYearChip'
import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {
  addableFees,
  addFee,
  changeFeeAmounts,
  extraFeesOf,
  feeChoiceOf,
  feeTotals,
  gradeFeesOf,
  toggleFee,
} from '#/features/user-form/fees'
import {StudentFormCubit} from '#/features/user-form/StudentFormCubit'
import {useErrorsAt, useFieldError, useUserForm} from '#/features/user-form/useUserForm'
import {checkSquareIcon} from '#/icons/checkSquareIcon'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {plusIcon} from '#/icons/plusIcon'
import {receiptIcon} from '#/icons/receiptIcon'
import {squareIcon} from '#/icons/squareIcon'
import {feeAmountsOf} from '#/school/finance/feeAmountsOf'
import {isSubjectBasedSchool} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import type {Texts} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, columns, stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** The fees of a new student. A school without fees has no such section. */
export function FeesSection() {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const {form, change} = useUserForm()
  const choices = useHolder(StudentFormCubit)
  const {feeTypes} = useHolderState(choices)
  const {status, error, reload} = useLoads(choices, 'feeTypes')
  useLoad(() => choices.loadFeeTypes())
  const addable = addableFees(form, feeTypes, isSubjectBasedSchool(useSession()))
  const reasonToOpen = useErrorsAt('fees')
  if (feeTypes.length === 0) {
    return status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null
  }
  const ofGrade = gradeFeesOf(form, feeTypes)
  const extra = extraFeesOf(form, feeTypes)
  const add = async () => {
    const fee = await showAddFeeSheet(page, addable)
    if (fee) change(present => addFee(present, fee))
  }
  return (
    <FoldingSection
      icon={handCoinsIcon}
      title={t('Fees')}
      summary={totalsText(feeTotals(form, feeTypes), texts)}
      reasonToOpen={reasonToOpen}
    >
      <FeeGroup title={t('Grade fee')} fees={ofGrade} />
      <FeeGroup title={t('fees.extraGroup')} fees={extra} />
      {addable.length > 0 ? (
        <Button isWide look="tinted" icon={plusIcon} label={t('fees.add')} onPress={add} />
      ) : null}
      <Totals feeTypes={feeTypes} />
    </FoldingSection>
  )
}

type Sums = ReturnType<typeof feeTotals>

function totalsText({count, net, remaining}: Sums, texts: Texts): string {
  if (count === 0) return texts.t('No fee type selected — no tuition plan will be created')
  const sums = {net: formatAmount(net, texts), remaining: formatAmount(remaining, texts)}
  return texts.t('Total net: {net} · Remaining: {remaining}', sums)
}

function Totals({feeTypes}: {feeTypes: readonly TuitionTemplateInfo[]}) {
  const texts = useTexts()
  const totals = feeTotals(useUserForm().form, feeTypes)
  const isWrong = totals.count > 0 && totals.net === undefined
  return (
    <Text variant="label" tone={isWrong ? 'error' : 'muted'}>
      {totalsText(totals, texts)}
    </Text>
  )
}

function FeeGroup({title, fees}: {title: string; fees: readonly TuitionTemplateInfo[]}) {
  if (fees.length === 0) return null
  return (
    <View style={stacked.small}>
      <Text role="heading" weight="bold">
        {title}
      </Text>
      {fees.map(fee => (
        <FeeRow key={fee.id} fee={fee} />
      ))}
    </View>
  )
}

function FeeRow({fee}: {fee: TuitionTemplateInfo}) {
  const texts = useTexts()
  const colors = useColors()
  const {form, change} = useUserForm()
  const {isChosen} = feeChoiceOf(form, fee)
  return (
    <View
      style={{
        borderRadius: corners.large,
        borderWidth: 1,
        borderColor: isChosen ? withOpacity(colors.brand, 0.4) : 'transparent',
        backgroundColor: colors.mutedSurface,
      }}
    >
      <Pressable
        role="checkbox"
        aria-checked={isChosen}
        onPress={() => change(present => toggleFee(present, fee))}
        style={[beside.medium, {padding: space.medium, borderRadius: corners.large}]}
      >
        <Icon
          icon={isChosen ? checkSquareIcon : squareIcon}
          look={isChosen ? 'fill' : 'line'}
          color={colors.asText(isChosen ? colors.brand : colors.mutedText)}
        />
        <View style={{flex: 1, gap: space.tiny}}>
          <Text weight="medium" numberOfLines={2}>
            {fee.name}
          </Text>
          <View style={wrapped.tiny}>
            <FeeKindBadge fee={fee} />
            <FeeYearChip feeType={fee} />
          </View>
        </View>
        <Text weight="bold" tone="accent">
          {formatAmount(fee.total_amount, texts)}
        </Text>
      </Pressable>
      {isChosen ? <FeeAmountFields fee={fee} /> : null}
    </View>
  )
}

function FeeAmountFields({fee}: {fee: TuitionTemplateInfo}) {
  const texts = useTexts()
  const {t} = texts
  const {form, change} = useUserForm()
  const {ref} = useFieldError(`fees.${fee.id}`)
  const {discount, firstPayment} = feeChoiceOf(form, fee)
  const {net, remaining, problem} = feeAmountsOf(fee.total_amount, {discount, firstPayment})
  const typed = (amounts: Partial<{discount: string; firstPayment: string}>) =>
    change(present => changeFeeAmounts(present, fee, amounts))
  return (
    <View style={{gap: space.medium, padding: space.medium, paddingTop: 0}}>
      <View style={columns.medium}>
        <View style={{flex: 1}}>
          <NumberField
            isSum
            ref={ref}
            enterKeyHint="next"
            label={t('Discount Amount')}
            value={discount}
            onChange={amount => typed({discount: amount})}
          />
        </View>
        <View style={{flex: 1}}>
          <NumberField
            isSum
            enterKeyHint="next"
            label={t('First payment')}
            value={firstPayment}
            onChange={amount => typed({firstPayment: amount})}
          />
        </View>
      </View>
      <Text variant="caption" tone={problem ? 'error' : 'muted'}>
        {`${t('Net Amount')}: ${formatAmount(net, texts)} · ${t('Amount Remaining')}: ${formatAmount(remaining, texts)}`}
      </Text>
      <FieldProblem text={problem && t(problem)} />
    </View>
  )
}

const showAddFeeSheet = (
  page: PageScope,
  fees: readonly TuitionTemplateInfo[],
): Promise<TuitionTemplateInfo | undefined> =>
  openSheet<TuitionTemplateInfo>(page, close => <AddFeeSheet fees={fees} onPick={close} />)

/** Lists the fees that can be added, those of subjects first. */
function AddFeeSheet({
  fees,
  onPick,
}: {
  fees: readonly TuitionTemplateInfo[]
  onPick: (fee: TuitionTemplateInfo) => void
}) {
  const texts = useTexts()
  const {t} = texts
  const ofSubjects = fees.filter(({subject}) => subject)
  const others = fees.filter(({subject}) => !subject)
  return (
    <PickerSheet
      title={t('fees.add')}
      icon={receiptIcon}
      options={[...ofSubjects, ...others].map(fee => ({
        key: fee.id,
        label: fee.name,
        detail: formatAmount(fee.total_amount, texts),
        badge: fee.subject?.name ?? t('tuition.kind.custom'),
        onPick: () => onPick(fee),
      }))}
    />
  )
}
