import {Button} from '#/components/Button'
import {type CalendarViewMode, calendarViewModes} from '#/features/calendar/CalendarViewMode'
import {arrowsLeftRightIcon} from '#/icons/arrowsLeftRightIcon'
import {useTexts} from '#/shell/texts/useTexts'

const labels = {day: 'calendar.format.day', week: 'Week', month: 'Month'} as const

interface CalendarFormatSwitchProps {
  mode: CalendarViewMode
  onChange: (mode: CalendarViewMode) => void
}

/** The button for the calendar's mode; a tap goes on from day to week to month. */
export function CalendarFormatSwitch({mode, onChange}: CalendarFormatSwitchProps) {
  const {t} = useTexts()
  const next = calendarViewModes[(calendarViewModes.indexOf(mode) + 1) % calendarViewModes.length]!
  return (
    <Button
      look="plain"
      height={44}
      icon={arrowsLeftRightIcon}
      label={t(labels[mode])}
      onPress={() => onChange(next)}
    />
  )
}
