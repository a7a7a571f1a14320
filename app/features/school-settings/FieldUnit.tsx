import {View} from 'react-native'
import {Text} from '#/components/Text'
import {space} from '#/shell/theme/measures'

/** The unit of a field's number, at the field's end. */
export function FieldUnit({text}: {text: string}) {
  return (
    <View style={{height: 44, justifyContent: 'center', paddingEnd: space.small, pointerEvents: 'none'}}>
      <Text variant="label" tone="muted">
        {text}
      </Text>
    </View>
  )
}
