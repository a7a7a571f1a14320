import {FrozenColumnTable, type GridTableRow} from '#/components/FrozenColumnTable'
import {Text} from '#/components/Text'
import type {AttendanceCountFields} from '#/features/attendance/fragments.generated'
import {attendanceRateColor, formatReportPercent} from '#/school/attendance/attendanceRate'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface CountsTableProps {
  title: string
  rows: readonly (Pick<GridTableRow, 'id' | 'title'> & {
    readonly counts: Omit<AttendanceCountFields, '__typename'>
  })[]
  onRowPress?: (index: number) => void
}

/** A table with the days present, late and absent, and the rate. */
export function CountsTable({title, rows, onRowPress}: CountsTableProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <FrozenColumnTable
      cornerLabel={title}
      columns={[
        t('status.letter.present'),
        t('status.letter.late'),
        t('status.letter.excused'),
        t('status.letter.unexcused'),
        t('report.attendanceRate'),
      ]}
      rows={rows.map(({counts, ...row}) => ({
        ...row,
        cells: [
          counts.present,
          counts.late,
          counts.excused_absence,
          counts.unexcused_absence,
          <Text
            key="rate"
            variant="label"
            weight="bold"
            numberOfLines={1}
            isRoomFixed
            color={colors.asText(attendanceRateColor(counts.attendance_percentage, colors))}
          >
            {formatReportPercent(counts.attendance_percentage)}
          </Text>,
        ],
      }))}
      {...(onRowPress && {onRowPress})}
    />
  )
}
