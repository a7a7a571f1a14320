import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {FilterPill} from '#/components/FilterPill'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {formatScore} from '#/components/format/formatScore'
import {isolatedText} from '#/components/format/isolatedText'
import {termKindLabel} from '#/components/format/termLabels'
import {IconLine} from '#/components/IconLine'
import {Screen} from '#/components/Screen'
import {SkeletonList} from '#/components/SkeletonList'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {useForm} from '#/components/useForm'
import {
  AssessmentCopyCubit,
  type CopyChoice,
  type CopySource,
  firstSelection,
} from '#/features/assessments/AssessmentCopyCubit'
import {AssessmentCopyResult} from '#/features/assessments/AssessmentCopyResult'
import {placeLabel} from '#/features/assessments/placeLabel'
import {keyOfMarked, type Marked} from '#/features/assessments/records'
import {copyIcon} from '#/icons/copyIcon'
import {examIcon} from '#/icons/examIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {swapIcon} from '#/icons/swapIcon'
import {showSubjectMultiPicker} from '#/school/subjects/showSubjectMultiPicker'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

const mostTargets = 60

/** Copies a subject's assessments to others, and shows the outcome for each. */
export function AssessmentCopyScreen({extra: source}: ScreenProps<CopySource>) {
  const {t} = useTexts()
  const copying = useHolder(AssessmentCopyCubit)
  const {result} = useHolderState(copying)
  const {status, error, reload} = useLoads(copying, 'subject', 'offered')
  useLoad(() => copying.loadAssessmentCopySources(source))

  if (result) return <AssessmentCopyResult result={result} />
  if (status === 'success') return <CopyForm source={source} />
  return (
    <Screen title={t('assessment.copy.title')}>
      {status === 'failure' ? (
        <ErrorView error={error} onRetry={reload} />
      ) : (
        <View style={{padding: space.large}}>
          <SkeletonList count={5} itemHeight={64} />
        </View>
      )}
    </Screen>
  )
}

function CopyForm({source}: {source: CopySource}) {
  const {t} = useTexts()
  const copying = useHolder(AssessmentCopyCubit)
  const {offered} = useHolderState(copying)
  const {subjectId, termId, assessmentId, seriesId} = source
  const opened: CopyChoice = {selected: firstSelection(offered, source), subjects: [], termIds: []}
  const form = useForm(['assessment-copy', assessmentId ?? seriesId ?? `${subjectId} ${termId}`], opened)
  const {selected, subjects, termIds} = form.fields

  async function submitAssessmentCopy() {
    const count = subjects.length + termIds.length
    if (selected.length === 0) return showAppSnackbar(t('assessment.copy.noSelection'), 'warning')
    if (count === 0) return showAppSnackbar(t('assessment.copy.noTargets'), 'warning')
    if (count > mostTargets) {
      return showAppSnackbar(t('assessment.copy.limit', {max: mostTargets}), 'warning')
    }
    const {copied_total} = await copying.copyAssessments(source, form.fields)
    form.settle()
    // Somebody who has gone back meanwhile does not see the list of outcomes.
    if (copying.isClosed) showAppSnackbar(t('assessment.copy.copiedTotal', {count: copied_total}), 'success')
  }
  return (
    <FormScreen
      form={form}
      title={t('assessment.copy.title')}
      saveLabel={t('assessment.copy.submit')}
      saveIcon={copyIcon}
      onSave={submitAssessmentCopy}
    >
      <Source termId={termId} />
      <Items selected={selected} onChange={selected => form.change({selected})} />
      <Targets termId={termId} chosen={form.fields} onChange={form.change} />
    </FormScreen>
  )
}

const toggled = (ids: readonly string[], id: string): readonly string[] =>
  ids.includes(id) ? ids.filter(other => other !== id) : [...ids, id]

function Source({termId}: {termId: string}) {
  const texts = useTexts()
  const {subject} = useHolderState(useHolder(AssessmentCopyCubit))
  const term = subject?.terms.find(({id}) => id === termId)
  return (
    <SurfaceCard padding={space.large} style={stacked.small}>
      <Text weight="bold">
        {texts.t('assessment.copy.from', {source: placeLabel(subject, term?.semester, texts)})}
      </Text>
      <IconLine text={texts.t('assessment.copy.note')} />
    </SurfaceCard>
  )
}

function Section({title, children}: {title: string; children: ReactNode}) {
  return (
    <View style={stacked.small}>
      <Text role="heading" variant="subtitle">
        {title}
      </Text>
      {children}
    </View>
  )
}

interface ItemsProps {
  selected: readonly string[]
  onChange: (selected: readonly string[]) => void
}

function Items({selected, onChange}: ItemsProps) {
  const {t} = useTexts()
  const copying = useHolder(AssessmentCopyCubit)
  const {offered} = useHolderState(copying)
  const weightText = (percent: number) =>
    percent > 0 ? isolatedText(`${formatScore(percent)}%`) : t('assessment.followUp.pill')
  const detailOf = (marked: Marked) =>
    'series' in marked
      ? `${t('assessment.recurring.pill')} · ${weightText(marked.series.weight_percent)}`
      : `${marked.single.assessment_category.name} · ${weightText(marked.single.weight_percent)}`
  return (
    <Section title={t('assessment.copy.pickItems')}>
      {offered.length === 0 ? (
        <EmptyListView icon={examIcon} message={t('assessment.copy.noItems')} />
      ) : (
        <SurfaceCard padding={space.medium}>
          {offered.map(marked => {
            const key = keyOfMarked(marked)
            return (
              <CheckRow
                key={key}
                title={'series' in marked ? marked.series.name : marked.single.name}
                detail={detailOf(marked)}
                value={selected.includes(key)}
                onChange={() => onChange(toggled(selected, key))}
              />
            )
          })}
        </SurfaceCard>
      )}
    </Section>
  )
}

interface TargetsProps {
  termId: string
  chosen: CopyChoice
  onChange: (chosen: Partial<CopyChoice>) => void
}

function Targets({termId, chosen: {subjects, termIds}, onChange}: TargetsProps) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const copying = useHolder(AssessmentCopyCubit)
  const {subject} = useHolderState(copying)
  const otherTerms = subject?.terms.filter(({id}) => id !== termId) ?? []
  const pick = async () => {
    const picked = await showSubjectMultiPicker(page, {
      selectedIds: subjects.map(({id}) => id),
      excludedIds: new Set([subject?.id ?? '']),
      referenceName: subject?.name,
    })
    if (picked) onChange({subjects: picked.filter(({id}) => id !== subject?.id)})
  }
  return (
    <Section title={t('assessment.copy.pickTargets')}>
      {otherTerms.length > 0 ? (
        <View style={wrapped.small}>
          {otherTerms.map(({id, semester}) => (
            <FilterPill
              key={id}
              icon={swapIcon}
              label={`${t('assessment.copy.otherTerm')} · ${termKindLabel(semester, texts)}`}
              isSelected={termIds.includes(id)}
              onPress={() => onChange({termIds: toggled(termIds, id)})}
            />
          ))}
        </View>
      ) : null}
      <Button
        isWide
        look="tinted"
        icon={listChecksIcon}
        label={t('assessment.copy.addTargets')}
        onPress={() => void pick()}
      />
      {subjects.length > 0 ? (
        <View style={wrapped.small}>
          {subjects.map(target => (
            <FilterPill
              key={target.id}
              isSelected
              label={placeLabel(target, undefined, texts)}
              onPress={() => void pick()}
              onClear={() => onChange({subjects: subjects.filter(({id}) => id !== target.id)})}
            />
          ))}
        </View>
      ) : null}
    </Section>
  )
}
