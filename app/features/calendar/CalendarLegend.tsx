import {View} from 'react-native'
import {Dot} from '#/components/Dot'
import {Text} from '#/components/Text'
import {dayMarks} from '#/features/calendar/dayEvents'
import {markColors, markLabels} from '#/features/calendar/markColors'
import {useTexts} from '#/shell/texts/useTexts'

/** Says what the dots under the days stand for. */
export function CalendarLegend() {
  const {t} = useTexts()
  return (
    <View
      style={{flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: 16, rowGap: 8}}
    >
      {dayMarks.map(mark => (
        <View key={mark} style={{flexDirection: 'row', alignItems: 'center', gap: 4}}>
          <Dot color={markColors[mark]} />
          <Text variant="caption" tone="muted">
            {t(markLabels[mark])}
          </Text>
        </View>
      ))}
    </View>
  )
}
