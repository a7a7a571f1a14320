import {View} from 'react-native'
import {Text} from '#/components/Text'

export function SignInHeading({title, subtitle}: {title: string; subtitle: string}) {
  return (
    <View style={{gap: 4}}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      <Text tone="muted">{subtitle}</Text>
    </View>
  )
}
