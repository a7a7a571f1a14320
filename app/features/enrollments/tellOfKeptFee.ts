import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedName} from '#/components/format/isolatedText'
import type {StudentEnrollmentInfo} from '#/features/enrollments/records'
import {feeOfOtherGrade} from '#/school/students/feeOfOtherGrade'
import {fullNameOf} from '#/session/fullNameOf'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {PageScope} from '#/state/useHolder'

/** Says that a student with a new grade still has the fee of the old one, and leads there. */
export async function tellOfKeptFee(page: PageScope, enrollment: StudentEnrollmentInfo): Promise<void> {
  const plan = feeOfOtherGrade(enrollment)
  if (!plan) return
  const texts = service(LanguageCubit).state
  const {t} = texts
  const amount = formatAmount(plan.total_amount, texts)
  const opensFee = await showConfirmDialog(page, {
    title: t('enroll.feeStays'),
    subject: fullNameOf(enrollment.student),
    message: t('enroll.feeStaysDetail', {fee: isolatedName(plan.template!.name), amount}),
    cancelLabel: t('Close'),
    confirmLabel: t('enroll.openFee'),
  })
  if (opensFee) void service(Router).push('/supervisor/tuition-plans/detail', {planId: plan.id})
}
