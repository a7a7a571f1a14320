import {View} from 'react-native'
import {SettingsCard} from '#/features/school-settings/SettingsCard'
import type {SettingsFormProps} from '#/features/school-settings/SettingsFormProps'
import {TimeFieldRow} from '#/features/school-settings/TimeFieldRow'
import {clockIcon} from '#/icons/clockIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'

export function AttendanceHoursCard({settings, change, canEdit}: SettingsFormProps) {
  const {t} = useTexts()
  return (
    <SettingsCard icon={clockIcon} title={t('school.attendanceHours.title')}>
      <View style={[columns.medium, {flexWrap: 'wrap'}]}>
        <TimeFieldRow
          label={t('school.attendanceHours.timeFrom')}
          value={settings.attendance_open_minutes}
          onChange={minutes => change({attendance_open_minutes: minutes})}
          isDisabled={!canEdit}
        />
        <TimeFieldRow
          label={t('school.attendanceHours.timeTo')}
          value={settings.attendance_close_minutes}
          onChange={minutes => change({attendance_close_minutes: minutes})}
          isDisabled={!canEdit}
        />
      </View>
    </SettingsCard>
  )
}
