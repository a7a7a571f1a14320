import {View} from 'react-native'
import {Text} from '#/components/Text'
import {usePageTitle} from '#/shell/router/usePageTitle'
import {stacked} from '#/shell/theme/layouts'

export function SignInHeading({title, subtitle}: {title: string; subtitle: string}) {
  usePageTitle(title)
  return (
    <View style={stacked.tiny}>
      <Text role="heading" aria-level={1} variant="title">
        {title}
      </Text>
      <Text tone="muted">{subtitle}</Text>
    </View>
  )
}
