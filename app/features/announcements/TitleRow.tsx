import {View} from 'react-native'
import {useTimeAgo} from '#/components/format/useTimeAgo'
import {Text} from '#/components/Text'

/** What something is called, and at the line's end when it was; under it where large text leaves no room. */
export function TitleRow({title, time}: {title: string; time: string}) {
  const age = useTimeAgo(time)
  return (
    <View style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: 8}}>
      <View style={{flexGrow: 1, flexBasis: '60%'}}>
        <Text weight="bold" numberOfLines={4}>
          {title}
        </Text>
      </View>
      <View style={{flexShrink: 0}}>
        <Text variant="caption" tone="muted" numberOfLines={1} isRoomFixed>
          {age}
        </Text>
      </View>
    </View>
  )
}
