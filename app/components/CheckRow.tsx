import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {checkSquareIcon} from '#/icons/checkSquareIcon'
import {squareIcon} from '#/icons/squareIcon'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface CheckRowProps {
  title: string
  /** The row's name for a screen reader, where the title alone does not say whom it is about. */
  label?: string
  detail?: string | undefined
  picture?: ReactNode
  value: boolean
  onChange: (value: boolean) => void
}

/** One of several things that can be ticked; the whole row ticks it. */
export function CheckRow({title, label, detail, picture, value, onChange}: CheckRowProps) {
  const colors = useColors()
  return (
    <Pressable
      role="checkbox"
      aria-checked={value}
      label={label}
      onPress={() => onChange(!value)}
      style={[beside.medium, {minHeight: 48, paddingVertical: space.tiny, borderRadius: corners.small}]}
    >
      <Icon
        icon={value ? checkSquareIcon : squareIcon}
        look={value ? 'fill' : 'line'}
        color={colors.asText(value ? colors.brand : colors.mutedText)}
      />
      {picture}
      <View style={{flex: 1, gap: space.hair}}>
        <Text>{title}</Text>
        {detail ? (
          <Text variant="caption" tone="muted">
            {detail}
          </Text>
        ) : null}
      </View>
    </Pressable>
  )
}
