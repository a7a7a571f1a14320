import {View} from 'react-native'
import {Text} from '#/components/Text'
import {TimeAgo} from '#/components/TimeAgo'
import {space} from '#/shell/theme/measures'

/** A title, and at the line's end the time; below the title where large text leaves no room. */
export const TitleRow = ({title, time}: {title: string; time: string}) => (
  <View style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: space.small}}>
    <View style={{flexGrow: 1, flexBasis: '60%'}}>
      <Text weight="bold" numberOfLines={4}>
        {title}
      </Text>
    </View>
    <TimeAgo time={time} />
  </View>
)
