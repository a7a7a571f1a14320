import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {busIcon} from '#/icons/busIcon'
import {plusIcon} from '#/icons/plusIcon'

export function AddBusIcon({size = 24, color}: {size?: number; color: string}) {
  return (
    <View style={{width: size + 4, height: size, justifyContent: 'flex-end'}}>
      <Icon icon={busIcon} size={size * 0.92} color={color} />
      <View style={{position: 'absolute', top: -3, end: -1}}>
        <Icon icon={plusIcon} size={size * 0.55} color={color} />
      </View>
    </View>
  )
}
