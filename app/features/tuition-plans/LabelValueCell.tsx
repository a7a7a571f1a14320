import {View} from 'react-native'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {space} from '#/shell/theme/measures'

interface LabelValueCellProps {
  label: string
  value: string
  color?: string
}

/** A figure under its name; several stand in a row and share its width. */
export function LabelValueCell({label, value, color}: LabelValueCellProps) {
  return (
    <View style={{flex: 1, minWidth: 120 * useTextScale(), gap: space.hair}}>
      <Text variant="caption" tone="muted">
        {label}
      </Text>
      <Text weight="bold" color={color}>
        {value}
      </Text>
    </View>
  )
}
