import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {beside, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

interface SettingsCardProps {
  icon: IconShape
  title: string
  children: ReactNode
}

/** Settings that belong together. */
export function SettingsCard({icon, title, children}: SettingsCardProps) {
  const colors = useColors()
  return (
    <SurfaceCard style={stacked.large}>
      <View style={beside.medium}>
        <Icon icon={icon} size={24} color={colors.asText(colors.brand)} look="tile" />
        <Text role="heading" variant="subtitle" weight="bold" grow>
          {title}
        </Text>
      </View>
      {children}
    </SurfaceCard>
  )
}
