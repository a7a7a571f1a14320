import {View} from 'react-native'
import type {IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

interface HeaderCardProps {
  icon: IconShape
  title: string
  subtitle?: string
}

/** Says at a page's beginning what the page is for, and scrolls away with the rest. */
export const HeaderCard = ({icon, title, subtitle}: HeaderCardProps) => (
  <SurfaceCard padding={space.medium} style={beside.medium}>
    <IconTile icon={icon} />
    <View style={{flex: 1}}>
      <Text weight="medium" tone="accent">
        {title}
      </Text>
      {subtitle ? (
        <Text variant="label" weight="regular" tone="muted">
          {subtitle}
        </Text>
      ) : null}
    </View>
  </SurfaceCard>
)
