import {View} from 'react-native'
import {Text} from '#/components/Text'

export const HomeSectionHeader = ({title}: {title: string}) => (
  <View style={{paddingTop: 12}}>
    <Text role="heading" variant="subtitle" weight="bold">
      {title}
    </Text>
  </View>
)
