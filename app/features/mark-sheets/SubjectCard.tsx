import {useState} from 'react'
import {View} from 'react-native'
import {Fold, FoldCaret} from '#/components/Fold'
import {formatDayAndMonthName, parseSchoolTime} from '#/components/format/dates'
import {formatScore} from '#/components/format/formatScore'
import {percentText} from '#/components/format/percentText'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {RowText} from '#/components/RowText'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import type {MarkSheetEntryInfo, MarkSheetSubjectInfo} from '#/features/mark-sheets/records'
import {ScoreDisplay, scorePair} from '#/features/mark-sheets/ScoreDisplay'
import {showSeriesSheet} from '#/features/mark-sheets/showSeriesSheet'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

/** A subject's result in a term, and the marks behind it. */
export function SubjectCard({result}: {result: MarkSheetSubjectInfo}) {
  const {t} = useTexts()
  const colors = useColors()
  const {subject, entries, passed, result_level: level, final_score: score} = result
  const [isOpen, setIsOpen] = useState(entries.length > 0)
  const figure = () => {
    if (level) return level.label
    if (score !== null) return formatScore(score)
    return result.total_max > 0 ? scorePair(result.total_score, result.total_max) : '—'
  }
  return (
    <SurfaceCard padding={space.medium}>
      <Pressable
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={[beside.small, {minHeight: 44, borderRadius: corners.small}]}
      >
        <RowText
          end={
            <>
              {passed === null ? null : (
                <StatusChip
                  isDense
                  label={t(passed ? 'Passed' : 'Failed')}
                  color={passed ? colors.success : colors.error}
                />
              )}
              <StatusChip label={figure()} color={colors.brand} />
            </>
          }
        >
          <Text weight="bold">{subject.name}</Text>
        </RowText>
        <FoldCaret isOpen={isOpen} />
      </Pressable>
      <Fold isOpen={isOpen}>
        {entries.map(entry => (
          <EntryRow key={entry.assessment.id} entry={entry} />
        ))}
      </Fold>
    </SurfaceCard>
  )
}

function EntryRow({entry}: {entry: MarkSheetEntryInfo}) {
  const {t, language} = useTexts()
  const colors = useColors()
  const page = usePage()
  const {assessment, series, numeric_score, descriptive_level} = entry
  const category = assessment.assessment_category
  const gradedAt = entry.graded_at && parseSchoolTime(entry.graded_at)
  const facts = [
    gradedAt && formatDayAndMonthName(gradedAt, language),
    entry.counts_in_average
      ? assessment.weight_percent > 0 &&
        t('markSheet.weight', {value: percentText(assessment.weight_percent)})
      : t('markSheet.followUp'),
  ].filter(Boolean)
  const row = (
    <RowText
      gap={space.hair}
      end={
        <ScoreDisplay
          score={numeric_score}
          max={assessment.max_score}
          level={descriptive_level}
          isAverage={series !== null}
        />
      }
    >
      <Text>{assessment.name}</Text>
      <Text
        variant="caption"
        weight={category.is_exam ? 'bold' : 'regular'}
        tone={category.is_exam || series ? 'accent' : 'muted'}
      >
        {series
          ? `${t('markSheet.series.pill')} · ${t('markSheet.series.sessions', {count: entry.occurrences.length})}`
          : category.name}
      </Text>
      {facts.length > 0 ? (
        <Text variant="caption" tone="muted">
          {facts.join(' · ')}
        </Text>
      ) : null}
    </RowText>
  )
  const look = {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.small,
    paddingVertical: space.small,
    borderTopWidth: 1,
    borderColor: colors.strongOutline,
  } as const
  if (!series) return <View style={look}>{row}</View>
  return (
    <Pressable onPress={() => void showSeriesSheet(page, entry)} style={look}>
      {row}
      <Icon icon={caretRightIcon} size={18} color={colors.asText(colors.mutedText)} directional />
    </Pressable>
  )
}
