import {createContext, type ReactNode, useContext} from 'react'
import {View, type ViewStyle} from 'react-native'
import {contentWidth, usePageInset} from '#/components/screenSize'
import {space} from '#/shell/theme/measures'

interface PageHeadProps {
  style?: ViewStyle
  children: ReactNode
}

/** True below tabs: a head there keeps closer to them than to a page's edge. */
export const BelowTabs = createContext(false)

/** In a very low window, as at a large zoom, a browser finds the head by this mark, and has it scroll with the page. */
const headMark = {dataSet: {head: ''}} as object

/** Stays above a page's list while that scrolls, and is as wide. */
export function PageHead({style, children}: PageHeadProps) {
  const inset = usePageInset()
  const isBelowTabs = useContext(BelowTabs)
  return (
    <View
      {...headMark}
      style={[
        {
          alignSelf: 'center',
          width: '100%',
          maxWidth: contentWidth + 2 * inset,
          paddingHorizontal: inset,
          paddingTop: isBelowTabs ? space.small : inset,
        },
        style,
      ]}
    >
      {children}
    </View>
  )
}
