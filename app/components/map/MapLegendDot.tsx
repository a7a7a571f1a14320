import {View} from 'react-native'
import {Text} from '#/components/Text'
import {beside} from '#/shell/theme/layouts'
import {corners} from '#/shell/theme/measures'

/** A dot as the map draws it. */
export const MapDot = ({color}: {color: string}) => (
  <View
    style={{
      width: 16,
      height: 16,
      borderRadius: corners.round,
      borderWidth: 2,
      borderColor: '#FFFFFF',
      backgroundColor: color,
      boxShadow: '0 1px 3px #00000040',
    }}
  />
)

/** A dot of the map with its meaning. */
export function MapLegendDot({color, label}: {color: string; label: string}) {
  return (
    <View style={[beside.small, {maxWidth: '100%'}]}>
      <MapDot color={color} />
      <View style={{flexShrink: 1}}>
        <Text variant="caption">{label}</Text>
      </View>
    </View>
  )
}
