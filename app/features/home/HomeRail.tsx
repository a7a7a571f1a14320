import {StyleSheet, View} from 'react-native'
import {useFittingSize} from '#/components/FittingText'
import {useScreenSize} from '#/components/screenSize'
import type {NavigationProps} from '#/features/home/AdaptiveNavigationScaffold'
import {railWidths} from '#/features/home/homeLayout'
import {TabButton} from '#/features/home/TabButton'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The tabs at the side: with their names beside them on a desktop, under them on a tablet. */
export function HomeRail({tabs, path}: NavigationProps) {
  const {t} = useTexts()
  const colors = useColors()
  const size = useScreenSize()
  const isWide = size === 'desktop'
  const names = tabs.map(({label}) => t(label))
  const textSize = useFittingSize(names, isWide ? 128 : 92, isWide ? 14 : 13)
  const look = isWide ? looks.wide : looks.compact
  const selectedLook = [look, {backgroundColor: withOpacity(colors.brand, tinted)}]
  return (
    <View
      role="tablist"
      style={{
        width: railWidths[size],
        gap: space.tiny,
        paddingHorizontal: isWide ? space.medium : space.tiny,
        paddingVertical: space.large,
        borderEndWidth: 1,
        borderColor: colors.strongOutline,
        backgroundColor: colors.surface,
      }}
    >
      {tabs.map(tab => (
        <TabButton
          key={tab.path}
          tab={tab}
          isSelected={tab.path === path}
          textSize={textSize}
          style={tab.path === path ? selectedLook : look}
        />
      ))}
    </View>
  )
}

const looks = StyleSheet.create({
  wide: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.medium,
    paddingHorizontal: space.large,
    borderRadius: corners.large,
  },
  compact: {
    minHeight: 64,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.tiny,
    paddingHorizontal: space.hair,
    borderRadius: corners.large,
  },
})
