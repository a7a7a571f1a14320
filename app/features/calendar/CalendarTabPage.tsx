import {View} from 'react-native'
import {Text} from '#/components/Text'
import {CalendarFormatSwitch} from '#/features/calendar/CalendarFormatSwitch'
import {SchoolCalendar} from '#/features/calendar/SchoolCalendar'
import {useCalendarViewMode} from '#/features/calendar/useCalendarViewMode'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'

/** The calendar among the tabs of a home. */
export function CalendarTabPage() {
  const {t} = useTexts()
  const [mode, setMode] = useCalendarViewMode()
  const header = (
    <View style={{flexDirection: 'row', alignItems: 'center', marginBottom: -space.small}}>
      <Text role="heading" variant="title" grow>
        {t('School Calendar')}
      </Text>
      <CalendarFormatSwitch mode={mode} onChange={setMode} />
    </View>
  )
  return <SchoolCalendar mode={mode} header={header} />
}
