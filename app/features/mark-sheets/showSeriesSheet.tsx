import {View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {formatDayAndMonthName, parseSchoolTime} from '#/components/format/dates'
import {Icon} from '#/components/Icon'
import {RowText} from '#/components/RowText'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import type {MarkSheetEntryInfo} from '#/features/mark-sheets/records'
import {ScoreDisplay} from '#/features/mark-sheets/ScoreDisplay'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {parseLevelColor} from '#/school/scales/parseLevelColor'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

/** Shows each day on which the student was marked in a series. */
export const showSeriesSheet = (page: PageScope, entry: MarkSheetEntryInfo): Promise<unknown> =>
  openSheet(page, () => <SeriesSheet entry={entry} />)

function SeriesSheet({entry}: {entry: MarkSheetEntryInfo}) {
  const {t, language} = useTexts()
  const colors = useColors()
  const {assessment, occurrences, level_counts} = entry
  const dayOf = (date: string | null, gradedAt: string | null) => {
    const day = parseSchoolTime(date ?? '') ?? parseSchoolTime(gradedAt ?? '')
    return day ? formatDayAndMonthName(day, language) : '—'
  }
  return (
    <SheetScroll contentContainerStyle={stacked.tiny}>
      <Text role="heading" variant="title">
        {t('markSheet.sessions.title', {name: assessment.name})}
      </Text>
      <View style={beside.small}>
        <RowText
          end={
            <ScoreDisplay
              isAverage
              score={entry.numeric_score}
              max={assessment.max_score}
              level={entry.descriptive_level}
            />
          }
        >
          <Text variant="label" tone="muted">
            {t('markSheet.sessions.hint')}
          </Text>
        </RowText>
      </View>
      {entry.counts_in_average ? null : (
        <Text variant="label" tone="muted">
          {t('markSheet.followUp')}
        </Text>
      )}
      {level_counts.length > 0 ? (
        <View style={{gap: space.small, marginTop: space.medium}}>
          <Text variant="label">{t('markSheet.sessions.levels')}</Text>
          <View style={wrapped.small}>
            {level_counts.map(({level, count}) => (
              <StatusChip
                key={level.id}
                label={`${level.label} × ${count}`}
                color={parseLevelColor(level.color, colors.brand)}
              />
            ))}
          </View>
        </View>
      ) : null}
      <View style={{height: 12}} />
      {occurrences.length === 0 ? (
        <View style={{paddingVertical: space.larger}}>
          <Text align="center" tone="muted">
            {t('markSheet.sessions.empty')}
          </Text>
        </View>
      ) : null}
      {occurrences.map(({assessment_id, date, graded_at, numeric_score, max_score, descriptive_level}) => (
        <View key={assessment_id} style={[beside.small, {paddingVertical: space.small}]}>
          <Icon icon={calendarBlankIcon} size={18} color={colors.asText(colors.mutedText)} />
          <Text grow>{dayOf(date, graded_at)}</Text>
          <ScoreDisplay score={numeric_score} max={max_score} level={descriptive_level} />
        </View>
      ))}
    </SheetScroll>
  )
}
