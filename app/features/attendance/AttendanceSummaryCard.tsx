import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {RateBar} from '#/components/RateBar'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import type {AttendanceSummary} from '#/features/attendance/operations.generated'
import {attendanceRateColor} from '#/school/attendance/attendanceRate'
import {statusColor, statusLook} from '#/school/attendance/statusLooks'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** A student's days in a period by status. */
export function AttendanceSummaryCard({summary}: {summary: AttendanceSummary}) {
  const {t} = useTexts()
  const colors = useColors()
  const isLarge = useIsTextLarge()
  const rate = Math.min(Math.max(summary.attendance_percentage, 0), 100)
  const color = attendanceRateColor(rate, colors)
  return (
    <View style={stacked.small}>
      <Text variant="headline" color={colors.asText(color)}>
        {`${rate.toFixed(1)}%`}
      </Text>
      <RateBar rate={rate} color={color} />
      <Text variant="label" tone="muted">
        {`${t('attendance.absenceRate')}: ${isolatedText(`${(100 - rate).toFixed(1)}%`)}`}
      </Text>
      <View style={{flexDirection: isLarge ? 'column' : 'row', gap: space.small}}>
        <Count status="LATE" count={summary.late} />
        <Count status="UNEXCUSED_ABSENCE" count={summary.unexcused_absence} />
        <Count status="EXCUSED_ABSENCE" count={summary.excused_absence} />
      </View>
      <Text variant="caption" tone="muted">
        {t('attendance.recordedDays', {count: summary.total})}
      </Text>
    </View>
  )
}

function Count({status, count}: {status: string; count: number}) {
  const {t} = useTexts()
  const colors = useColors()
  const isLarge = useIsTextLarge()
  return (
    <View
      style={[
        {padding: space.small, borderRadius: corners.medium, backgroundColor: colors.mutedSurface},
        // In a third of the width, large letters would have to break words.
        isLarge ? {flexDirection: 'row', alignItems: 'center', gap: space.small} : {flex: 1},
      ]}
    >
      <Text weight="bold" color={colors.asText(statusColor(status, colors))}>
        {count}
      </Text>
      <Text variant="caption" tone="muted" numberOfLines={2} grow={isLarge}>
        {t(statusLook(status)!.label)}
      </Text>
    </View>
  )
}
