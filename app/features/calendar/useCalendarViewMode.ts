import {useState} from 'react'
import {type CalendarViewMode, calendarViewModes} from '#/features/calendar/CalendarViewMode'
import {preferences} from '#/platform/preferences'

const key = 'calendar_view_mode'

/** The mode that the user chose last on this device. */
const loadCalendarViewMode = (): CalendarViewMode =>
  calendarViewModes.find(mode => mode === preferences.get(key)) ?? 'week'

/** The calendar's mode, and a function that changes it for good. */
export function useCalendarViewMode() {
  const [mode, setMode] = useState(loadCalendarViewMode)
  const change = (chosen: CalendarViewMode) => {
    setMode(chosen)
    // Where the device cannot keep the choice, it holds until the page is left.
    preferences.set(key, chosen).catch(() => {})
  }
  return [mode, change] as const
}
