import {openSheet} from '#/components/floating/openSheet'
import {formatAmount} from '#/components/format/formatAmount'
import {PickerSheet} from '#/components/PickerSheet'
import {receiptIcon} from '#/icons/receiptIcon'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {TuitionRepository} from '#/school/finance/TuitionRepository'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {LoadingHolder} from '#/state/LoadingHolder'
import {type PageScope, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

class PlansCubit extends LoadingHolder<{readonly plans: readonly TuitionPlanInfo[]}> {
  constructor() {
    super({plans: []})
  }

  loadPlans(studentUserId: string, yearId: string) {
    return this.load('plans', () => service(TuitionRepository).listPlansOfStudent(studentUserId, yearId))
  }
}

/** Lets the user choose which of a student's fees belongs to an enrollment; undefined when the sheet is left. */
export const pickEnrollmentPlan = (
  page: PageScope,
  academicYearId: string,
  studentUserId: string,
): Promise<TuitionPlanInfo | undefined> =>
  openSheet<TuitionPlanInfo>(page, close => (
    <PlanSheet academicYearId={academicYearId} studentUserId={studentUserId} onPick={close} />
  ))

interface PlanSheetProps {
  academicYearId: string
  studentUserId: string
  onPick: (plan: TuitionPlanInfo) => void
}

function PlanSheet({academicYearId, studentUserId, onPick}: PlanSheetProps) {
  const texts = useTexts()
  const holder = useOwnHolder(() => new PlansCubit())
  const {plans} = useHolderState(holder)
  useLoad(() => holder.loadPlans(studentUserId, academicYearId))
  return (
    <PickerSheet
      title={texts.t('enroll.pickPlan')}
      icon={receiptIcon}
      emptyText={texts.t('enroll.noPlansToLink')}
      loads={useLoads(holder, 'plans')}
      options={plans.map(plan => ({
        key: plan.id,
        label: plan.template?.name ?? texts.t('Custom plan'),
        detail: formatAmount(plan.total_amount, texts),
        onPick: () => onPick(plan),
      }))}
    />
  )
}
