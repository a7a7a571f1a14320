import {View} from 'react-native'
import type {IconShape} from '#/components/Icon'
import {Icon} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {Text} from '#/components/Text'
import {sealCheckIcon} from '#/icons/sealCheckIcon'
import {breakingAtSign} from '#/platform/address-break'
import {namedView} from '#/platform/spoken'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

interface InfoRowProps {
  icon: IconShape
  label: string
  /** Without a value there is no row. */
  value: string | null | undefined
  /** The value's color, where it is a state. */
  color?: string
  /** The phone number or address has been confirmed by a code. */
  isVerified?: boolean | undefined
}

/** One fact about somebody, to be read. */
export function InfoRow({icon, label, value, color, isVerified = false}: InfoRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  if (!value) return null
  return (
    <View style={beside.medium}>
      <IconTile icon={icon} size={40} />
      <View style={{flex: 1}}>
        <Text variant="caption" tone="muted">
          {label}
        </Text>
        <Text selectable color={color && colors.asText(color)}>
          {breakingAtSign(value)}
        </Text>
      </View>
      {isVerified ? (
        <View {...namedView} role="img" aria-label={t('Verified')}>
          <Icon icon={sealCheckIcon} look="fill" size={18} color={colors.asText(colors.success)} />
        </View>
      ) : null}
    </View>
  )
}
