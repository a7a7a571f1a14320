import {View} from 'react-native'
import {Dot} from '#/components/Dot'
import {EmptyListView} from '#/components/EmptyListView'
import {FrozenColumnTable} from '#/components/FrozenColumnTable'
import {formatScore} from '#/components/format/formatScore'
import {Text} from '#/components/Text'
import {MarkReportBloc} from '#/features/mark-sheets/MarkReportBloc'
import type {MarkReportCellData} from '#/features/mark-sheets/records'
import {examIcon} from '#/icons/examIcon'
import {formatReportPercent} from '#/school/attendance/attendanceRate'
import {useNumbersOfNamesakes} from '#/school/students/useNumbersOfNamesakes'
import {fullNameOf} from '#/session/fullNameOf'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

/** A section's students with their averages, ranks and results; a tap opens a student's own sheet. */
export function MarksReportTable({periodId}: {periodId: string | undefined}) {
  const {t} = useTexts()
  const {report} = useHolderState(useHolder(MarkReportBloc))
  const numberOf = useNumbersOfNamesakes(report?.rows ?? [])
  if (!report || report.rows.length === 0) {
    return <EmptyListView icon={examIcon} message={t('report.empty.marks')} />
  }
  const {rows, subjects} = report
  const nameOf = ({student}: (typeof rows)[number]) => (student && fullNameOf(student)) || '—'
  const open = (index: number) => {
    const row = rows[index]!
    void service(Router).push('/supervisor/students/mark-sheet', {
      studentUserId: row.student_user_id,
      studentName: nameOf(row),
      termId: periodId,
    })
  }
  return (
    <FrozenColumnTable
      cornerLabel={t('Students')}
      columns={[t('report.average'), t('report.rank'), ...subjects.map(({name}) => name)]}
      columnWidth={78}
      onRowPress={open}
      rows={rows.map(row => ({
        id: row.student_user_id,
        title: nameOf(row),
        secondLine: numberOf(row),
        cells: [
          <Text key="average" variant="label" weight="bold">
            {formatReportPercent(row.overall_percentage)}
          </Text>,
          row.rank ?? '—',
          ...subjects.map(({id}) => (
            <MarkReportCell key={id} cell={row.cells.find(cell => cell.subject_id === id)} />
          )),
        ],
      }))}
    />
  )
}

function MarkReportCell({cell}: {cell: MarkReportCellData | undefined}) {
  const {t} = useTexts()
  const colors = useColors()
  if (!cell || (cell.graded_count === 0 && cell.followup_count === 0 && !cell.result_level)) {
    return <Text tone="muted">—</Text>
  }
  const {percentage, final_score, passed, result_level: level, is_complete} = cell
  if (percentage === null && !level && cell.followup_count > 0) {
    return (
      <Text variant="caption" align="center" tone="muted">
        {t('report.marks.followUpCell')}
      </Text>
    )
  }
  const color = passed === null ? colors.mutedText : passed ? colors.success : colors.error
  return (
    <View style={beside.tiny}>
      {is_complete === false ? (
        <Dot size={7} color={colors.warning} label={t('yearSheet.incomplete')} />
      ) : null}
      <Text variant="label" weight="medium" align="center" numberOfLines={2} color={colors.asText(color)}>
        {level?.label ?? (final_score === null ? '—' : formatScore(final_score))}
      </Text>
    </View>
  )
}
