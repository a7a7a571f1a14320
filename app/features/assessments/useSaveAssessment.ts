import {changedFields} from '#/components/changedFields'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import type {Form} from '#/components/useForm'
import {AssessmentSetupBloc} from '#/features/assessments/AssessmentSetupBloc'
import type {AssessmentValues} from '#/features/assessments/assessmentForm'
import type {AssessmentItem, AssessmentSeriesItem, Marked} from '#/features/assessments/records'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, usePage} from '#/state/useHolder'

interface SavedAssessment {
  readonly subjectId: string
  readonly termId: string
  readonly values: AssessmentValues
  readonly isRecurring: boolean
  readonly isDescriptive: boolean
}

/** Saves an assessment or a series. Answers false when the user thinks better of it. */
export function useSaveAssessment(
  edited: Marked | undefined,
  add: Form<object>['add'],
): (saved: SavedAssessment) => Promise<boolean> {
  const {t} = useTexts()
  const page = usePage()
  const setup = useHolder(AssessmentSetupBloc)

  async function create({subjectId, termId, values, isRecurring, isDescriptive}: SavedAssessment) {
    const {rotation_size, ...single} = values
    const place = {subject_id: subjectId, term_id: termId}
    if (!isRecurring) await add(() => setup.createAssessment({...single, ...place}))
    else {
      const series = {...recurringFields(single, isDescriptive), ...place}
      await add(() => setup.createAssessmentSeries({...series, rotation_size: rotation_size ?? undefined}))
    }
    return true
  }

  async function changeSeries(series: AssessmentSeriesItem, {values, isDescriptive}: SavedAssessment) {
    const {rotation_size, ...single} = values
    const changes = changedFields(series, recurringFields(single, isDescriptive))
    const rotation =
      rotation_size === series.rotation_size
        ? undefined
        : rotation_size === null
          ? {clear_rotation_size: true}
          : {rotation_size}
    if (changes || rotation) await setup.updateAssessmentSeries({id: series.id, ...changes, ...rotation})
    return true
  }

  async function changeSingle(single: AssessmentItem, {values, isRecurring}: SavedAssessment) {
    const {rotation_size, ...entered} = values
    const changes = changedFields(single, entered)
    if (!isRecurring) {
      if (changes) await setup.updateSingleAssessment({id: single.id, ...changes})
      return true
    }
    const convert = async () => {
      const isSure = await showConfirmDialog(page, {
        title: t('assessment.recurring.convert'),
        subject: entered.name,
        message: t('assessment.recurring.convertConfirm'),
      })
      return isSure && setup.convertAssessmentToSeries(single.id, rotation_size ?? undefined, changes)
    }
    return (await add(convert)) !== false
  }

  return async saved => {
    if (!edited) return create(saved)
    return 'series' in edited ? changeSeries(edited.series, saved) : changeSingle(edited.single, saved)
  }
}

/** Levels have no maximum that a series could keep. */
function recurringFields<Values extends {readonly max_score: number}>(
  {max_score, ...unmarked}: Values,
  isDescriptive: boolean,
) {
  return isDescriptive ? unmarked : {...unmarked, max_score}
}
