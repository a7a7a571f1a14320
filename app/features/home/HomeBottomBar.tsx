import {useWindowDimensions, View} from 'react-native'
import type {NavigationProps} from '#/features/home/AdaptiveNavigationScaffold'
import {TabButton} from '#/features/home/TabButton'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {useColors} from '#/shell/theme/useColors'

export function HomeBottomBar({tabs, path}: NavigationProps) {
  const colors = useColors()
  const insets = useSafeAreaInsets()
  const {width, height} = useWindowDimensions()
  const look = {flex: 1, alignItems: 'center', gap: 4, paddingVertical: width > height ? 8 : 12} as const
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
      {tabs.map(tab => (
        <TabButton
          key={tab.path}
          tab={tab}
          isSelected={tab.path === path}
          textSize={11}
          room={(width - 16) / tabs.length}
          style={look}
        />
      ))}
    </View>
  )
}
