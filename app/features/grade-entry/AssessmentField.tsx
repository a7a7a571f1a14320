import {EmptyStateView} from '#/components/EmptyStateView'
import {openSheet} from '#/components/floating/openSheet'
import {formatScore} from '#/components/format/formatScore'
import {PickerSheet} from '#/components/PickerSheet'
import {SelectionField} from '#/components/SelectionField'
import {keyOfMarked, type Marked} from '#/features/assessments/records'
import {GradeEntryBloc} from '#/features/grade-entry/GradeEntryBloc'
import {examIcon} from '#/icons/examIcon'
import {repeatIcon} from '#/icons/repeatIcon'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

interface AssessmentChoice {
  options: readonly Marked[]
  onChange: (key: string) => void
}

/** Opens the list of assessments for which marks can be entered. */
export function useAssessmentPicker({options, onChange}: AssessmentChoice) {
  const {t} = useTexts()
  const page = usePage()
  const {subject} = useHolderState(useHolder(GradeEntryBloc))
  const nameOf = (marked: Marked) => {
    if ('series' in marked) return `${marked.series.name} · ${t('assessment.recurring.pill')}`
    const {name, max_score} = marked.single
    return subject?.grading_method === 'DESCRIPTIVE' ? name : `${name} (${formatScore(max_score)})`
  }
  const choose = async () => {
    const key = await openSheet<string>(page, close => (
      <PickerSheet
        title={t('Select assessment')}
        icon={examIcon}
        options={options.map(marked => ({
          key: keyOfMarked(marked),
          label: nameOf(marked),
          ...('series' in marked && {icon: repeatIcon}),
          onPick: () => close(keyOfMarked(marked)),
        }))}
      />
    ))
    if (key) onChange(key)
  }
  return {nameOf, choose}
}

interface AssessmentFieldProps extends AssessmentChoice {
  subjectId: string
  selected: Marked | undefined
  /** Offers to add a missing assessment. */
  mayAdd: boolean
}

/** The chosen assessment, or the way to the page where one is added. */
export function AssessmentField({subjectId, options, selected, mayAdd, onChange}: AssessmentFieldProps) {
  const {t} = useTexts()
  const {subject, levels, termId} = useHolderState(useHolder(GradeEntryBloc))
  const {nameOf, choose} = useAssessmentPicker({options, onChange})

  if (options.length === 0) {
    return (
      <EmptyStateView
        message={t('gradeEntry.noAssessmentsTerm')}
        actionLabel={mayAdd ? t('Create Assessment') : undefined}
        onAction={() => void service(Router).push('/supervisor/assessments', {subjectId, termId})}
      />
    )
  }
  if (subject?.grading_method === 'DESCRIPTIVE' && levels.length === 0) {
    return (
      <EmptyStateView
        message={t('No descriptive scale templates')}
        actionLabel={mayAdd ? t('Descriptive Scales') : undefined}
        onAction={() => void service(Router).push('/supervisor/descriptive-scales')}
      />
    )
  }
  // Without an assessment, the page asks for one below.
  if (!selected) return null
  return (
    <SelectionField
      icon={'series' in selected ? repeatIcon : examIcon}
      value={nameOf(selected)}
      hint={t('Select assessment')}
      onPress={() => void choose()}
    />
  )
}
