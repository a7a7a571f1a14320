import {View} from 'react-native'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {beside} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

/** The title of a list, and how many there are in it. */
export function CountedHeading({title, count}: {title: string; count: number}) {
  const colors = useColors()
  return (
    <View style={beside.small}>
      <Text role="heading" variant="subtitle" weight="bold">
        {title}
      </Text>
      <StatusChip label={String(count)} color={colors.brand} isDense />
    </View>
  )
}
