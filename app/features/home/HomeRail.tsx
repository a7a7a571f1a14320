import {View} from 'react-native'
import {Pressable} from '#/components/Pressable'
import {useScreenSize} from '#/components/screenSize'
import {Text} from '#/components/Text'
import type {NavigationProps} from '#/features/home/AdaptiveNavigationScaffold'
import {TabIcon} from '#/features/home/TabIcon'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {useColors} from '#/shell/theme/useColors'

/** The tabs at the side: with their names beside them on a desktop, under them on a tablet. */
export function HomeRail({tabs, path}: NavigationProps) {
  const {t} = useTexts()
  const colors = useColors()
  const isWide = useScreenSize() === 'desktop'
  return (
    <View
      role="tablist"
      style={{
        width: isWide ? 220 : 88,
        gap: 4,
        paddingHorizontal: isWide ? 12 : 8,
        paddingVertical: 16,
        borderEndWidth: 1,
        borderColor: colors.strongOutline,
        backgroundColor: colors.surface,
      }}
    >
      {tabs.map(tab => {
        const isSelected = tab.path === path
        return (
          <Pressable
            key={tab.path}
            role="tab"
            aria-selected={isSelected}
            onPress={() => service(Router).go(tab.path)}
            style={{
              flexDirection: isWide ? 'row' : 'column',
              alignItems: 'center',
              gap: isWide ? 12 : 4,
              minHeight: isWide ? 48 : 64,
              justifyContent: isWide ? 'flex-start' : 'center',
              paddingHorizontal: isWide ? 16 : 4,
              borderRadius: 16,
              backgroundColor: isSelected ? withOpacity(colors.brand, 0.1) : 'transparent',
            }}
          >
            <TabIcon tab={tab} isSelected={isSelected} />
            <Text
              size={isWide ? 14 : 12}
              weight={isSelected ? 'bold' : 'medium'}
              tone={isSelected ? 'accent' : 'muted'}
              numberOfLines={1}
            >
              {t(tab.label)}
            </Text>
          </Pressable>
        )
      })}
    </View>
  )
}
