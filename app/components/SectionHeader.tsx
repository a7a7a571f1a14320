import type {ReactNode} from 'react'
import {View} from 'react-native'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {beside, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** A card of fields that belong together, under their title. */
export function SectionHeader({
  title,
  color,
  children,
}: {
  title: string
  color?: string
  children: ReactNode
}) {
  const colors = useColors()
  return (
    <SurfaceCard padding={space.large}>
      <View style={stacked.large}>
        <View style={beside.medium}>
          <View
            style={{
              width: 3,
              height: 24,
              borderRadius: corners.round,
              backgroundColor: color ?? colors.brand,
            }}
          />
          <Text role="heading" variant="subtitle" grow>
            {title}
          </Text>
        </View>
        {children}
      </View>
    </SurfaceCard>
  )
}
