import {View} from 'react-native'
import {Text} from '#/components/Text'
import {space} from '#/shell/theme/measures'

export const HomeSectionHeader = ({title}: {title: string}) => (
  <View style={{paddingTop: space.medium}}>
    <Text role="heading" variant="subtitle" weight="bold">
      {title}
    </Text>
  </View>
)
