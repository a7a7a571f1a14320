import type {ReactNode} from 'react'
import {View} from 'react-native'
import {AppTopBar, type AppTopBarProps} from '#/components/AppTopBar'
import {useIsInEmbeddedPane} from '#/components/embeddedPane'
import {contentWidth, useCoveredFoot, usePageInset} from '#/components/screenSize'
import {passThrough} from '#/platform/touch/passThrough'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export interface ScreenFrameProps extends Partial<AppTopBarProps> {
  /** The button that floats over the page's foot. */
  action?: ReactNode
  children: ReactNode
}

/** A page: its bar, its content, and the button for its main action. */
export function Screen({title, action, children, ...bar}: ScreenFrameProps) {
  const colors = useColors()
  const isTab = useIsInEmbeddedPane()
  const foot = useCoveredFoot()
  const inset = usePageInset()
  return (
    <View style={{flex: 1, backgroundColor: colors.page}}>
      {title === undefined ? null : <AppTopBar title={title} {...bar} />}
      {/* Before the list, so that keys and screen readers reach it first; it lies over the list all the same. */}
      {action ? (
        <View
          style={[
            passThrough,
            {
              zIndex: 1,
              position: 'absolute',
              start: inset,
              end: inset,
              bottom: 24 + foot,
              alignItems: 'center',
            },
          ]}
        >
          <View style={[passThrough, {width: '100%', maxWidth: contentWidth, alignItems: 'flex-end'}]}>
            <View style={{borderRadius: corners.larger, boxShadow: '0 4px 16px #00000040'}}>{action}</View>
          </View>
        </View>
      ) : null}
      {/* For a tab, the home around it has this role. */}
      <View role={isTab ? undefined : 'main'} style={{flex: 1}}>
        {children}
      </View>
    </View>
  )
}
