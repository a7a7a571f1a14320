import {View} from 'react-native'
import {Dot} from '#/components/Dot'
import {Text} from '#/components/Text'
import {dayMarks} from '#/features/calendar/dayEvents'
import {markColors, markLabels} from '#/features/calendar/markColors'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

/** The meaning of the dots under the days. */
export function CalendarLegend() {
  const {t} = useTexts()
  return (
    <View
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        justifyContent: 'center',
        columnGap: space.large,
        rowGap: space.small,
      }}
    >
      {dayMarks.map(mark => (
        <View key={mark} style={beside.tiny}>
          <Dot color={markColors[mark]} />
          <Text variant="caption" tone="muted">
            {t(markLabels[mark])}
          </Text>
        </View>
      ))}
    </View>
  )
}
