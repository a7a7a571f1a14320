import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {warningIcon} from '#/icons/warningIcon'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface DeletePreviewNoticeProps {
  /** Nothing is shown without any. */
  lines: readonly string[]
  footer?: string | undefined
  /** For hints; without it, the lines say why the record cannot be deleted. */
  isWarning?: boolean
}

export function DeletePreviewNotice({lines, footer, isWarning = false}: DeletePreviewNoticeProps) {
  const colors = useColors()
  const color = isWarning ? colors.warning : colors.error
  if (lines.length === 0) return null
  return (
    <View
      style={{
        alignSelf: 'stretch',
        flexDirection: 'row',
        gap: space.small,
        padding: space.medium,
        borderRadius: corners.medium,
        borderWidth: 1,
        borderColor: withOpacity(color, 0.45),
        backgroundColor: withOpacity(color, tinted),
      }}
    >
      <Icon icon={isWarning ? warningIcon : prohibitIcon} size={22} color={colors.asText(color)} />
      <View style={{flex: 1, gap: space.tiny}}>
        {lines.map(line => (
          <Text key={line} variant="label">
            {line}
          </Text>
        ))}
        {footer ? (
          <Text variant="caption" tone="muted">
            {footer}
          </Text>
        ) : null}
      </View>
    </View>
  )
}
