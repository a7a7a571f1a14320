/*
 * Draws the tabs along the bottom of a phone, all with one text size, and chooses between equal
 * widths and widths by name length.
 */
import {useWindowDimensions, View} from 'react-native'
import {useFittingSize} from '#/components/FittingText'
import type {NavigationProps} from '#/features/home/AdaptiveNavigationScaffold'
import {TabButton} from '#/features/home/TabButton'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

const usualSize = 11

export function HomeBottomBar({tabs, path}: NavigationProps) {
  const {t} = useTexts()
  const colors = useColors()
  const insets = useSafeAreaInsets()
  const {width, height} = useWindowDimensions()
  const names = tabs.map(({label}) => t(label))
  // On a bar 360 wide with 4 tabs, each name gets (360 - 16) / 4 = 86 here, while below all names
  // joined get 360 - 16 - 32 = 312.
  const inEqualShares = useFittingSize(names, (width - 16) / tabs.length, usualSize)
  // A tab whose name is so long that it would make all of them small gets more of the bar.
  const byLength = useFittingSize([names.join('')], width - 16 - 8 * tabs.length, usualSize)
  // With flex: 1 the tabs are equally wide whatever they hold. With flexGrow alone each starts
  // from its content's width and only the spare room is shared, so a long name keeps more.
  const share = inEqualShares < usualSize ? {flexGrow: 1} : {flex: 1}
  const look = {
    ...share,
    alignItems: 'center',
    gap: space.tiny,
    paddingVertical: width > height ? space.small : space.medium,
  } as const
  return (
    <View
      role="tablist"
      style={{
        flexDirection: 'row',
        paddingHorizontal: space.small,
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
          textSize={Math.max(inEqualShares, byLength)}
          style={look}
        />
      ))}
    </View>
  )
}
