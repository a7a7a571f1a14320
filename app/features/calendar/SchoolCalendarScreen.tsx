import {Screen} from '#/components/Screen'
import {CalendarFormatSwitch} from '#/features/calendar/CalendarFormatSwitch'
import {SchoolCalendar} from '#/features/calendar/SchoolCalendar'
import {useCalendarViewMode} from '#/features/calendar/useCalendarViewMode'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'

/** The calendar as a page of its own, opened for a section or for a teacher. */
export function SchoolCalendarScreen({extra}: ScreenProps<Pages['/calendar/unified']>) {
  const {t} = useTexts()
  const [mode, setMode] = useCalendarViewMode()
  const {sectionId, sectionName, termId} = extra ?? {}
  return (
    <Screen title={t('School Calendar')} actions={<CalendarFormatSwitch mode={mode} onChange={setMode} />}>
      <SchoolCalendar
        mode={mode}
        section={sectionId ? {id: sectionId, label: sectionName} : undefined}
        termId={termId}
      />
    </Screen>
  )
}
