import {View} from 'react-native'
import {addDays, formatDayMonthYear, weekdayLabel} from '#/components/format/dates'
import {IconButton} from '#/components/IconButton'
import {Text} from '#/components/Text'
import {caretLeftIcon} from '#/icons/caretLeftIcon'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'

interface DayNavigatorHeaderProps {
  date: Date
  onChange: (date: Date) => void
}

/** The day on the page, between the buttons for the day before and the day after. */
export function DayNavigatorHeader({date, onChange}: DayNavigatorHeaderProps) {
  const texts = useTexts()
  const day = {weekday: weekdayLabel(date, texts), date: formatDayMonthYear(date, texts.language)}
  return (
    <View style={{flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.large}}>
      <IconButton
        icon={caretLeftIcon}
        label={texts.t('Previous day')}
        onPress={() => onChange(addDays(date, -1))}
        directional
      />
      <Text role="heading" weight="bold" align="center" grow>
        {texts.t('calendar.weekdayAndDate', day)}
      </Text>
      <IconButton
        icon={caretRightIcon}
        label={texts.t('Next day')}
        onPress={() => onChange(addDays(date, 1))}
        directional
      />
    </View>
  )
}
