import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon} from '#/components/Icon'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {AssessmentCopyCubit, type CopyOutcome} from '#/features/assessments/AssessmentCopyCubit'
import type {AssessmentCopyTargets} from '#/features/assessments/operations.generated'
import {placeLabel} from '#/features/assessments/placeLabel'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {goBack} from '#/session/goBack'
import type {Texts} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import type {AppPalette} from '#/shell/theme/AppPalette'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

/** For each target, which assessments were copied, and why others were not. */
export function AssessmentCopyResult({result}: {result: CopyOutcome}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <Screen
      title={t('assessment.copy.resultTitle')}
      action={<Button label={t('assessment.copy.done')} icon={checkCircleIcon} onPress={goBack} />}
    >
      <PageScroll style={stacked.small}>
        <SurfaceCard padding={space.large} style={beside.medium}>
          <Icon icon={checkCircleIcon} look="fill" color={colors.asText(colors.brand)} />
          <Text weight="bold" grow>
            {t('assessment.copy.copiedTotal', {count: result.copied_total})}
          </Text>
        </SurfaceCard>
        {result.targets.map(target => (
          <Target key={`${target.subject_id} ${target.term_id}`} target={target} subjects={result.subjects} />
        ))}
      </PageScroll>
    </Screen>
  )
}

interface TargetProps {
  target: AssessmentCopyTargets
  subjects: readonly SubjectItem[]
}

function Target({target, subjects}: TargetProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const {subject: source} = useHolderState(useHolder(AssessmentCopyCubit))
  const isSource = target.subject_id === source?.id
  const subject = isSource ? source : subjects.find(({id}) => id === target.subject_id)
  const term = isSource ? source.terms.find(({id}) => id === target.term_id) : undefined
  return (
    <SurfaceCard padding={space.medium} style={stacked.tight}>
      <View style={beside.small}>
        <Text weight="medium" grow>
          {placeLabel(subject, term?.semester, texts) || target.subject_id}
        </Text>
        <StatusChip isDense label={statusLabel(target.status, texts)} color={colors[toneOf(target.status)]} />
      </View>
      {target.copied_count > 0 ? (
        <Text variant="label">{t('assessment.copy.copiedCount', {count: target.copied_count})}</Text>
      ) : null}
      {target.skipped.map(({name, reason}) => (
        <Text key={name} variant="caption" tone="muted">
          {reason in skipTexts ? t(skipTexts[reason as keyof typeof skipTexts], {name}) : name}
        </Text>
      ))}
    </SurfaceCard>
  )
}

const statusTexts = {
  COPIED: 'assessment.copy.status.COPIED',
  PARTIAL: 'assessment.copy.status.PARTIAL',
  NOTHING_COPIED: 'assessment.copy.status.NOTHING_COPIED',
  NOT_FOUND: 'assessment.copy.status.NOT_FOUND',
  OUT_OF_SCOPE: 'assessment.copy.status.OUT_OF_SCOPE',
  SAME_AS_SOURCE: 'assessment.copy.status.SAME_AS_SOURCE',
  TERM_INVALID: 'assessment.copy.status.TERM_INVALID',
} as const

const skipTexts = {
  NAME_EXISTS: 'assessment.copy.skip.NAME_EXISTS',
  EXAM_EXISTS: 'assessment.copy.skip.EXAM_EXISTS',
  MAX_SCORE_REQUIRED: 'assessment.copy.skip.MAX_SCORE_REQUIRED',
} as const

type Status = AssessmentCopyTargets['status']

/** A status that the program does not know is shown as it came. */
const statusLabel = (status: Status, {t}: Texts): string =>
  status in statusTexts ? t(statusTexts[status as keyof typeof statusTexts]) : status

const tones: {readonly [status: string]: 'success' | 'warning' | 'mutedText'} = {
  COPIED: 'success',
  PARTIAL: 'warning',
  NOTHING_COPIED: 'mutedText',
  SAME_AS_SOURCE: 'mutedText',
}

const toneOf = (status: Status): keyof AppPalette & ('success' | 'warning' | 'mutedText' | 'error') =>
  tones[status] ?? 'error'
