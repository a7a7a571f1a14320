import {type ReactNode, useEffect} from 'react'
import {View} from 'react-native'
import {EmbeddedPaneMarker} from '#/components/embeddedPane'
import {AbovePhoneButtons, useScreenSize} from '#/components/screenSize'
import {HomeBottomBar} from '#/features/home/HomeBottomBar'
import {HomeRail} from '#/features/home/HomeRail'
import {HomeTopBar} from '#/features/home/HomeTopBar'
import type {NavTabItem} from '#/features/home/navigationTabs'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {Router} from '#/shell/router/Router'
import {useIsShown} from '#/shell/router/shown'
import {usePageTitle} from '#/shell/router/usePageTitle'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

export interface NavigationProps {
  tabs: readonly NavTabItem[]
  /** The path of the shown tab. */
  path: string
}

/** A home: the school's name above, its tabs in a bar below or, where there is room, at the side. */
export function AdaptiveNavigationScaffold({tabs, path, children}: NavigationProps & {children: ReactNode}) {
  const {t} = useTexts()
  const colors = useColors()
  const insets = useSafeAreaInsets()
  const isPhone = useScreenSize() === 'phone'
  const isThere = useTabThatExists({tabs, path})
  const shown = tabs.find(tab => tab.path === path)
  usePageTitle(shown && t(shown.label))
  return (
    <View style={{flex: 1, backgroundColor: colors.page}}>
      <HomeTopBar />
      <View style={{flex: 1, flexDirection: 'row'}}>
        {isPhone ? null : (
          <View role="navigation" style={{flexDirection: 'row'}}>
            <HomeRail tabs={tabs} path={path} />
          </View>
        )}
        <View role="main" style={{flex: 1, marginBottom: isPhone ? 0 : insets.bottom}}>
          <EmbeddedPaneMarker value>
            <AbovePhoneButtons value>{isThere ? children : null}</AbovePhoneButtons>
          </EmbeddedPaneMarker>
        </View>
      </View>
      {isPhone ? (
        <View role="navigation">
          <HomeBottomBar tabs={tabs} path={path} />
        </View>
      ) : null}
    </View>
  )
}

/** The shown tab may not exist for this session any more: then the first one takes its place. */
function useTabThatExists({tabs, path}: NavigationProps): boolean {
  const isShown = useIsShown()
  const target = tabs.some(tab => tab.path === path) ? undefined : tabs[0]!.path
  useEffect(() => {
    // A notification may have opened its page in the meantime.
    const isOnTop = service(Router).current?.path === path
    if (isShown && isOnTop && target) service(Router).replace(target)
  }, [isShown, path, target])
  return target === undefined
}
