import {type ReactNode, useContext, useEffect} from 'react'
import {View} from 'react-native'
import {PageFeet} from '#/components/floating/snackbar'
import {KeyboardRoom} from '#/components/KeyboardRoom'
import {contentWidth, usePageInset} from '#/components/screenSize'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {PageKey} from '#/shell/router/PageKey'
import {service} from '#/shell/service'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** In a very low window, as at a large zoom, a browser finds the foot by this mark, and has it scroll with the page. */
const footMark = {dataSet: {foot: ''}} as object

/** The page's main buttons, at its foot, or on the keyboard while that is there. */
export function PageFoot({children}: {children: ReactNode}) {
  const colors = useColors()
  const insets = useSafeAreaInsets()
  const inset = usePageInset()
  const page = useContext(PageKey)
  useEffect(() => () => void service(PageFeet).set(page, 0), [page])
  return (
    <View
      {...footMark}
      onLayout={({nativeEvent}) => service(PageFeet).set(page, nativeEvent.layout.height)}
      style={{borderTopWidth: 1, borderColor: colors.outline, backgroundColor: colors.surface}}
    >
      <View style={{paddingHorizontal: inset, paddingVertical: space.medium}}>
        <View style={{alignSelf: 'center', gap: space.small, width: '100%', maxWidth: contentWidth}}>
          {children}
        </View>
      </View>
      <KeyboardRoom least={insets.bottom} />
    </View>
  )
}

/** Its buttons, side by side. */
export const FootButtons = ({children}: {children: ReactNode}) => <View style={beside.small}>{children}</View>
