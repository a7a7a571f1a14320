import {feeKindOf, type TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import type {FeeChoice, UserFormState} from '#/features/user-form/UserFormState'
import {feeAmountsOf} from '#/school/finance/feeAmountsOf'
import {sumOf} from '#/school/finance/money'
import type {TuitionSelectionDraft} from '#/school/students/records'

type Form = Pick<UserFormState, 'grade' | 'feeChoices' | 'extraFeeTypeIds'>
type FeeTypes = readonly TuitionTemplateInfo[]

const untouched: FeeChoice = {isChosen: false, discount: '', firstPayment: ''}

export const gradeFeesOf = ({grade}: Form, feeTypes: FeeTypes): FeeTypes =>
  feeTypes.filter(fee => grade && feeKindOf(fee) === 'grade' && fee.grade_id === grade.id)

export const extraFeesOf = ({extraFeeTypeIds}: Form, feeTypes: FeeTypes): FeeTypes =>
  extraFeeTypeIds.flatMap(id => feeTypes.find(fee => fee.id === id) ?? [])

/** Until the user decides otherwise, a student pays the usual fees of the grade. */
export const feeChoiceOf = ({feeChoices}: Form, {id, is_default}: TuitionTemplateInfo): FeeChoice =>
  feeChoices[id] ?? {...untouched, isChosen: is_default}

/** The fees that can be added: the school's own, and those of subjects where these are paid one by one. */
export const addableFees = ({extraFeeTypeIds}: Form, feeTypes: FeeTypes, isPerSubject: boolean): FeeTypes =>
  feeTypes.filter(fee => {
    const kind = feeKindOf(fee)
    return !extraFeeTypeIds.includes(fee.id) && (kind === 'general' || (isPerSubject && kind === 'subject'))
  })

export const addFee = ({feeChoices, extraFeeTypeIds}: Form, {id}: TuitionTemplateInfo): Partial<Form> => ({
  extraFeeTypeIds: [...extraFeeTypeIds, id],
  feeChoices: {...feeChoices, [id]: {...untouched, isChosen: true}},
})

/** An added fee is removed when it is switched off; one of the grade stays in sight. */
export function toggleFee(form: Form, fee: TuitionTemplateInfo): Partial<Form> {
  const isChosen = !feeChoiceOf(form, fee).isChosen
  return {
    feeChoices: {...form.feeChoices, [fee.id]: {...untouched, isChosen}},
    extraFeeTypeIds: form.extraFeeTypeIds.filter(id => id !== fee.id),
  }
}

export const changeFeeAmounts = (
  form: Form,
  fee: TuitionTemplateInfo,
  typed: Partial<FeeChoice>,
): Partial<Form> => ({
  feeChoices: {...form.feeChoices, [fee.id]: {...feeChoiceOf(form, fee), ...typed}},
})

/** Another grade has other fees; decisions about added ones stay. */
export const chooseGrade = (form: Form, grade: UserFormState['grade']): Partial<UserFormState> => ({
  grade,
  section: undefined,
  feeChoices: Object.fromEntries(form.extraFeeTypeIds.map(id => [id, form.feeChoices[id]!])),
})

/** The student's fees, in the school's order, with the typed amounts. */
export function chosenFees(form: Form, feeTypes: FeeTypes) {
  const offered = new Set([...gradeFeesOf(form, feeTypes), ...extraFeesOf(form, feeTypes)])
  return feeTypes
    .filter(fee => offered.has(fee) && feeChoiceOf(form, fee).isChosen)
    .map(fee => ({fee, amounts: feeAmountsOf(fee.total_amount, feeChoiceOf(form, fee))}))
}

/** The sums are undefined while the amounts of one fee cannot be saved. */
export function feeTotals(form: Form, feeTypes: FeeTypes) {
  const amounts = chosenFees(form, feeTypes).map(chosen => chosen.amounts)
  const isValid = amounts.every(({problem}) => !problem)
  return {
    count: amounts.length,
    net: isValid ? sumOf(amounts.map(({net}) => net!)) : undefined,
    remaining: isValid ? sumOf(amounts.map(({remaining}) => remaining!)) : undefined,
  }
}

export const tuitionSelectionsOf = (form: Form, feeTypes: FeeTypes): readonly TuitionSelectionDraft[] =>
  chosenFees(form, feeTypes).map(({fee, amounts}) => ({
    template_id: fee.id,
    discount_amount: amounts.discount || undefined,
    first_payment_amount: amounts.firstPayment || undefined,
  }))
