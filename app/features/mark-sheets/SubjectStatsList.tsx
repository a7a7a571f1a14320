import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {formatScore} from '#/components/format/formatScore'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {MarkReportBloc} from '#/features/mark-sheets/MarkReportBloc'
import type {MarkReportSubjectSummary} from '#/features/mark-sheets/records'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {formatReportPercent} from '#/school/attendance/attendanceRate'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

interface SubjectStatsListProps {
  section: {readonly id: string; readonly name: string}
  /** The term whose marks a tap opens; a whole year has none of its own. */
  termId: string | undefined
}

/** A section's results in each subject. */
export function SubjectStatsList({section, termId}: SubjectStatsListProps) {
  const {t} = useTexts()
  const {report} = useHolderState(useHolder(MarkReportBloc))
  if (!report || report.subject_stats.length === 0) {
    return <EmptyListView icon={bookOpenIcon} message={t('report.empty.subjects')} />
  }
  const open = ({subject_id, subject}: MarkReportSubjectSummary) =>
    void service(Router).push('/supervisor/grade-entry', {
      subjectId: subject_id,
      subjectName: subject?.name,
      sectionId: section.id,
      sectionName: section.name,
      termId,
    })
  return (
    <>
      {termId ? null : (
        <Text variant="label" tone="muted">
          {t('report.yearPickTerm')}
        </Text>
      )}
      {report.subject_stats.map(stats => (
        <SubjectStatsCard
          key={stats.subject_id}
          stats={stats}
          onPress={termId ? () => open(stats) : undefined}
        />
      ))}
    </>
  )
}

function SubjectStatsCard({
  stats,
  onPress,
}: {
  stats: MarkReportSubjectSummary
  onPress: (() => void) | undefined
}) {
  const {t} = useTexts()
  const colors = useColors()
  const {subject, average_percentage, highest, lowest, ungraded_count, incomplete_count} = stats
  const passRate = passRateOf(stats)
  const scoreText = (score: number | null) => (score === null ? '—' : formatScore(score))
  return (
    <SurfaceCard padding={space.large} style={stacked.medium} {...(onPress && {onPress})}>
      <View style={beside.small}>
        <Text weight="bold" grow>
          {subject?.name ?? ''}
        </Text>
        <Text weight="bold">{formatReportPercent(average_percentage)}</Text>
      </View>
      <View style={{flexDirection: 'row'}}>
        <Figure label={t('report.highest')} value={scoreText(highest)} />
        <Figure label={t('report.lowest')} value={scoreText(lowest)} />
        <Figure
          label={t('report.passRate')}
          value={formatReportPercent(passRate)}
          {...(passRate !== undefined && {color: passRate >= 50 ? colors.success : colors.error})}
        />
      </View>
      {ungraded_count > 0 ? (
        <Text variant="caption" tone="muted">
          {t('report.ungradedCount', {count: ungraded_count})}
        </Text>
      ) : null}
      {incomplete_count > 0 ? (
        <Text variant="caption" color={colors.asText(colors.warning)}>
          {t('report.incompleteCount', {count: incomplete_count})}
        </Text>
      ) : null}
    </SurfaceCard>
  )
}

/** The part of students who passed; undefined when nobody has passed or failed. */
const passRateOf = ({pass_count, fail_count}: MarkReportSubjectSummary): number | undefined =>
  pass_count + fail_count > 0 ? (100 * pass_count) / (pass_count + fail_count) : undefined

function Figure({label, value, color}: {label: string; value: string; color?: string}) {
  const colors = useColors()
  return (
    <View style={{flex: 1, gap: space.hair}}>
      <Text variant="caption" tone="muted">
        {label}
      </Text>
      <Text weight="bold" {...(color && {color: colors.asText(color)})}>
        {value}
      </Text>
    </View>
  )
}
