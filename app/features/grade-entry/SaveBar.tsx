import {View} from 'react-native'
import {Button} from '#/components/Button'
import {formatScore} from '#/components/format/formatScore'
import {PageFoot} from '#/components/PageFoot'
import {Text} from '#/components/Text'
import {GradeEntriesCubit} from '#/features/grade-entry/GradeEntriesCubit'
import {changesOf, summaryOf, textOfMark} from '#/features/grade-entry/marks'
import type {Register} from '#/features/grade-entry/register'
import {floppyDiskIcon} from '#/icons/floppyDiskIcon'
import {parseLevelColor} from '#/school/scales/parseLevelColor'
import type {DescriptiveScaleLevelItem} from '#/school/scales/records'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

interface SaveBarProps {
  register: Register
  levels: readonly DescriptiveScaleLevelItem[]
  isSaving: boolean
  onSave: () => void
}

/** The class's average, and the button that saves. It stays above the keyboard. */
export function SaveBar({register, levels, isSaving, onSave}: SaveBarProps) {
  const {t} = useTexts()
  const {entries} = useHolderState(useHolder(GradeEntriesCubit))
  const {changes, problems} = changesOf({...register, entries})
  // A tap leads to the marks that cannot be right.
  const count = changes.length + problems.length
  return (
    <PageFoot>
      <View
        style={{flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: space.large}}
      >
        {register.isDescriptive ? (
          <LevelCounts register={register} levels={levels} />
        ) : (
          <ScoreSummary register={register} />
        )}
      </View>
      <Button
        isWide
        height={52}
        icon={floppyDiskIcon}
        label={count > 0 ? t('gradeEntry.saveChanges', {count}) : t('gradeEntry.noChanges')}
        isBusy={isSaving}
        isDisabled={count === 0}
        onPress={onSave}
      />
    </PageFoot>
  )
}

function ScoreSummary({register: {rows, saved, max}}: {register: Register}) {
  const {t} = useTexts()
  const colors = useColors()
  const {entries} = useHolderState(useHolder(GradeEntriesCubit))
  const {graded, ungraded, average} = summaryOf(
    rows.map(({id}) => entries.get(id) ?? textOfMark(saved.get(id))),
    max,
  )
  return (
    <>
      <Figure label={t('graded')} value={graded} color={colors.brand} />
      <Figure label={t('Ungraded')} value={ungraded} color={colors.mutedText} />
      <Figure
        label={t('Avg')}
        value={average === undefined ? '—' : formatScore(average)}
        color={colors.brand}
      />
    </>
  )
}

function LevelCounts({
  register: {rows, saved},
  levels,
}: {
  register: Register
  levels: readonly DescriptiveScaleLevelItem[]
}) {
  const colors = useColors()
  const {entries} = useHolderState(useHolder(GradeEntriesCubit))
  const chosen = rows.map(({id}) => entries.get(id) ?? saved.get(id)?.descriptive_level_id)
  return levels.map(({id, label, color}) => (
    <Figure
      key={id}
      label={label}
      value={chosen.filter(levelId => levelId === id).length}
      color={parseLevelColor(color, colors.brand)}
    />
  ))
}

function Figure({label, value, color}: {label: string; value: string | number; color: string}) {
  const colors = useColors()
  return (
    <View style={{flexDirection: 'row', alignItems: 'baseline', gap: space.tight}}>
      <Text variant="label" weight="bold" color={colors.asText(color)}>
        {value}
      </Text>
      <Text variant="caption" tone="muted">
        {label}
      </Text>
    </View>
  )
}
