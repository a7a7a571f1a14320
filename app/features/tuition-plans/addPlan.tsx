import {openSheet} from '#/components/floating/openSheet'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedName} from '#/components/format/isolatedText'
import {PickerSheet} from '#/components/PickerSheet'
import {modes} from '#/features/enrollments/modes'
import {enrollmentTitle, gradeIn, modeOf, type StudentEnrollmentInfo} from '#/features/enrollments/records'
import {feeKindOf, type TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {saveMoneyOf} from '#/features/tuition-plans/saveMoneyOf'
import {TuitionPlansBloc} from '#/features/tuition-plans/TuitionPlansBloc'
import {receiptIcon} from '#/icons/receiptIcon'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {fullNameOf} from '#/session/fullNameOf'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import {useTexts} from '#/shell/texts/useTexts'
import {whileSaving} from '#/state/unsavedChanges'
import type {PageScope} from '#/state/useHolder'

interface NewPlan {
  /** The student's name. */
  student: string
  /** What the student has to pay. */
  amount: number
  /** Without one, the plan has an amount of its own. */
  feeType: TuitionTemplateInfo | undefined
  /** The student's enrollments in the plan's year. */
  enrollments: readonly StudentEnrollmentInfo[]
  add: () => Promise<TuitionPlanInfo>
}

/**
 * Adds a student's plan, after questions that only the user can answer: whether another grade's fee is meant, and for
 * which enrollment a fee is that belongs to no grade, subject or bus. Answers undefined when they leave a question.
 */
export async function addPlan(
  page: PageScope,
  {student, amount, feeType, enrollments, add}: NewPlan,
): Promise<TuitionPlanInfo | undefined> {
  if (feeType && !(await confirmGrade(page, feeType, enrollments))) return undefined
  const isGeneral = !feeType || feeKindOf(feeType) === 'general'
  const unpaid = isGeneral ? enrollments.filter(one => !one.tuition_plan_id) : []
  const purpose = unpaid.length > 0 ? await showPurposeSheet(page, unpaid) : {}
  if (!purpose) return undefined
  const plans = page.get(TuitionPlansBloc)
  const save = async () => {
    const plan = await saveMoneyOf(student, amount, 'Tuition plan created successfully', add)
    if (purpose.enrollment) await payFor(plans, purpose.enrollment, plan)
    return plan
  }
  // Somebody who goes back meanwhile sees the list as it is after both steps.
  return whileSaving(save())
}

async function confirmGrade(
  page: PageScope,
  {grade, total_amount}: TuitionTemplateInfo,
  enrollments: readonly StudentEnrollmentInfo[],
): Promise<boolean> {
  const own = gradeIn(enrollments)
  if (!grade || !own || grade.id === own.id) return true
  const texts = service(LanguageCubit).state
  const amount = formatAmount(total_amount, texts)
  return showConfirmDialog(page, {
    title: texts.t('tuition.otherGrade'),
    subject: fullNameOf(enrollments[0]!.student),
    message: texts.t('tuition.otherGradeDetail', {
      own: isolatedName(own.name),
      other: isolatedName(grade.name),
      amount,
    }),
    confirmLabel: texts.t('tuition.createFee'),
  })
}

/** The plan has been added: a failure now must not have it added again. */
async function payFor(plans: TuitionPlansBloc, enrollment: StudentEnrollmentInfo, plan: TuitionPlanInfo) {
  try {
    await plans.linkPlan(enrollment.id, plan.id)
  } catch (error) {
    keepFromTelling(error)
    const texts = service(LanguageCubit).state
    const said = texts.t('tuition.notLinked', {enrollment: isolatedName(enrollmentTitle(enrollment, texts))})
    showAppSnackbar(`${isolatedName(fullNameOf(enrollment.student))}\n${said}`, 'warning')
  }
}

interface Purpose {
  /** Undefined where the plan belongs to no enrollment. */
  readonly enrollment?: StudentEnrollmentInfo
}

const showPurposeSheet = (page: PageScope, unpaid: readonly StudentEnrollmentInfo[]) =>
  openSheet<Purpose>(page, close => <PurposeSheet unpaid={unpaid} onPick={close} />)

interface PurposeSheetProps {
  unpaid: readonly StudentEnrollmentInfo[]
  onPick: (purpose: Purpose) => void
}

function PurposeSheet({unpaid, onPick}: PurposeSheetProps) {
  const texts = useTexts()
  return (
    <PickerSheet
      title={texts.t('tuition.whatFor')}
      icon={receiptIcon}
      options={[
        ...unpaid.map(enrollment => ({
          key: enrollment.id,
          label: enrollmentTitle(enrollment, texts),
          detail: texts.t('tuition.noOtherFee'),
          icon: modes[modeOf(enrollment)].icon,
          onPick: () => onPick({enrollment}),
        })),
        {key: 'other', label: texts.t('Other'), onPick: () => onPick({})},
      ]}
    />
  )
}
