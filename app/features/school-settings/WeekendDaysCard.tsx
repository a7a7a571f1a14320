import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {dayOfWeekLabel} from '#/components/format/dates'
import {InfoHintRow} from '#/components/InfoHintRow'
import {Text} from '#/components/Text'
import {SettingsCard} from '#/features/school-settings/SettingsCard'
import type {SettingsFormProps} from '#/features/school-settings/SettingsFormProps'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {calendarXIcon} from '#/icons/calendarXIcon'
import {weekStartDayFromWeekend} from '#/session/weekStart'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'

interface WeekendDaysCardProps extends SettingsFormProps {
  /** The saved weekend: it decides on the order of the days, which then stay in place. */
  savedWeekend: readonly number[]
}

export function WeekendDaysCard({settings, change, canEdit, savedWeekend}: WeekendDaysCardProps) {
  const texts = useTexts()
  const {t} = texts
  const weekend = settings.weekend_days ?? []
  const start = weekStartDayFromWeekend(savedWeekend)
  const toggle = (day: number) => {
    const days = weekend.includes(day) ? weekend.filter(other => other !== day) : [...weekend, day].sort()
    change({weekend_days: days.length > 0 ? days : null})
  }
  return (
    <SettingsCard icon={calendarXIcon} title={t('weekendDays.label')}>
      <View style={wrapped.small}>
        {[0, 1, 2, 3, 4, 5, 6].map(offset => {
          const day = (start + offset) % 7
          return (
            <FilterPill
              key={day}
              label={dayOfWeekLabel(day, texts)}
              isSelected={weekend.includes(day)}
              isDisabled={!canEdit}
              onPress={() => toggle(day)}
            />
          )
        })}
      </View>
      {weekend.length > 0 ? (
        <Text variant="caption" tone="muted">
          {t('weekendDays.hint')}
        </Text>
      ) : null}
      <InfoHintRow icon={calendarDotsIcon} text={t('school.attendanceHours.holidaysNote')} />
    </SettingsCard>
  )
}
