import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {infoIcon} from '#/icons/infoIcon'
import {plusIcon} from '#/icons/plusIcon'
import {withOpacity} from '#/shell/theme/contrast'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface EmptyStateViewProps {
  message: string
  icon?: IconShape
  detail?: string
  actionIcon?: IconShape
  actionLabel?: string | undefined
  onAction?: (() => void) | undefined
}

/** Stands in a form while there is nothing to choose from, and leads to the page on which that is added. */
export function EmptyStateView({
  message,
  icon = infoIcon,
  detail,
  actionIcon = plusIcon,
  actionLabel,
  onAction,
}: EmptyStateViewProps) {
  const colors = useColors()
  return (
    <View
      style={{
        alignItems: 'flex-start',
        gap: space.small,
        padding: space.large,
        borderRadius: corners.medium,
        borderWidth: 1,
        borderColor: withOpacity(colors.amber, 0.3),
        backgroundColor: withOpacity(colors.amber, 0.08),
      }}
    >
      <View style={beside.small}>
        <Icon icon={icon} size={18} color={colors.asText(colors.amber)} />
        {/* `flex: 1` would leave the text no width on phones, where the row is only as wide as its content. */}
        <View style={{flexShrink: 1, gap: space.tiny}}>
          <Text variant="label">{message}</Text>
          {detail ? <Text variant="label">{detail}</Text> : null}
        </View>
      </View>
      {actionLabel && onAction ? (
        <Button look="plain" isFlush icon={actionIcon} label={actionLabel} onPress={onAction} />
      ) : null}
    </View>
  )
}
