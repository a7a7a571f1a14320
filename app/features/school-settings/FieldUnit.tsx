import {View} from 'react-native'
import {Text} from '#/components/Text'

/** What a field's number counts, at the field's end. */
export function FieldUnit({text}: {text: string}) {
  return (
    <View style={{height: 44, justifyContent: 'center', paddingEnd: 8, pointerEvents: 'none'}}>
      <Text variant="label" tone="muted">
        {text}
      </Text>
    </View>
  )
}
