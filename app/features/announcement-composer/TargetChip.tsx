import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {xIcon} from '#/icons/xIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface TargetChipProps {
  icon: IconShape
  label: string
  onRemove: (() => void) | undefined
}

/** Somebody whom the announcement goes to. */
export function TargetChip({icon, label, onRemove}: TargetChipProps) {
  const {t} = useTexts()
  const colors = useColors()
  const muted = colors.asText(colors.mutedText)
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        maxWidth: '100%',
        minHeight: 40,
        paddingStart: 12,
        paddingEnd: onRemove ? 0 : 12,
        borderRadius: 20,
        backgroundColor: colors.mutedSurface,
      }}
    >
      <Icon icon={icon} size={16} color={muted} />
      <View style={{flexShrink: 1, paddingStart: 8}}>
        <Text variant="label" numberOfLines={1}>
          {label}
        </Text>
      </View>
      {onRemove ? (
        <Pressable
          movesAway
          label={t('Remove {name}', {name: label})}
          onPress={onRemove}
          hitSlop={4}
          style={{width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: 20}}
        >
          <Icon icon={xIcon} size={14} color={muted} />
        </Pressable>
      ) : null}
    </View>
  )
}
