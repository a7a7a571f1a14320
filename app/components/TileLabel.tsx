import {View} from 'react-native'
import {useFittingSize} from '#/components/FittingText'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'

interface TileLabelProps {
  text: string
  /** Of all tiles that stand together, which are as large as each other. */
  labels: readonly string[]
  /** How wide its place is. */
  room: number
}

/** What a tile is called. It has room for two lines whatever that is, so that most rows are of one height. */
export function TileLabel({text, labels, room}: TileLabelProps) {
  const size = useFittingSize(labels, room, 13)
  return (
    <View style={{minHeight: 2 * Math.round(1.5 * size) * useTextScale(), justifyContent: 'center'}}>
      <Text size={size} weight="medium" align="center" numberOfLines={3}>
        {text}
      </Text>
    </View>
  )
}
