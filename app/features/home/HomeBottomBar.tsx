import {useWindowDimensions, View} from 'react-native'
import {useSafeAreaInsets} from 'react-native-safe-area-context'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import type {NavigationProps} from '#/features/home/AdaptiveNavigationScaffold'
import {TabIcon} from '#/features/home/TabIcon'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

export function HomeBottomBar({tabs, path}: NavigationProps) {
  const {t} = useTexts()
  const colors = useColors()
  const insets = useSafeAreaInsets()
  const {width, height} = useWindowDimensions()
  const padding = width > height ? 8 : 12
  return (
    <View
      role="tablist"
      style={{
        flexDirection: 'row',
        paddingHorizontal: 8,
        paddingBottom: insets.bottom,
        borderTopWidth: 1,
        borderColor: colors.strongOutline,
        backgroundColor: colors.surface,
        boxShadow: '0 -4px 16px #00000008',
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
            style={{flex: 1, alignItems: 'center', gap: 4, paddingVertical: padding}}
          >
            <TabIcon tab={tab} isSelected={isSelected} />
            <Text
              size={11}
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
