import {View} from 'react-native'
import {RateBar} from '#/components/RateBar'
import {Text} from '#/components/Text'
import {attendanceRateColor, formatReportPercent} from '#/school/attendance/attendanceRate'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface StudentAttendanceRateRowProps {
  counts: {readonly attendance_percentage: number}
  /** "Attendance rate" unless told otherwise. */
  label?: string
}

/** A rate in words, figures and as a bar. */
export function StudentAttendanceRateRow({counts, label}: StudentAttendanceRateRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  const rate = counts.attendance_percentage
  const color = attendanceRateColor(rate, colors)
  return (
    <View style={stacked.tiny}>
      <View style={{flexDirection: 'row', alignItems: 'baseline', gap: space.medium}}>
        <Text variant="label" tone="muted" grow>
          {label ?? t('report.attendanceRate')}
        </Text>
        <Text weight="bold" color={colors.asText(color)}>
          {formatReportPercent(rate)}
        </Text>
      </View>
      <RateBar rate={rate} color={color} />
    </View>
  )
}
