import {type ReactNode, useEffect} from 'react'
import {View} from 'react-native'
import {contentWidth} from '#/components/screenSize'
import {showFocusedField, useKeyboardHeight} from '#/platform/keyboard'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {useColors} from '#/shell/theme/useColors'

/** What most people come to do stands at the page's foot, or on the keyboard while that is there. */
export function PageFoot({children}: {children: ReactNode}) {
  const colors = useColors()
  const insets = useSafeAreaInsets()
  const keyboard = useKeyboardHeight()
  useEffect(() => {
    if (keyboard > 0) showFocusedField()
  }, [keyboard])
  return (
    <View
      style={{
        padding: 12,
        paddingBottom: 12 + (keyboard || insets.bottom),
        borderTopWidth: 1,
        borderColor: colors.outline,
        backgroundColor: colors.surface,
      }}
    >
      <View style={{alignSelf: 'center', gap: 8, width: '100%', maxWidth: contentWidth}}>{children}</View>
    </View>
  )
}

/** Its buttons, side by side. */
export const FootButtons = ({children}: {children: ReactNode}) => (
  <View style={{flexDirection: 'row', alignItems: 'center', gap: 8}}>{children}</View>
)
