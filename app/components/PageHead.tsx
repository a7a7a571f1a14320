import type {ReactNode} from 'react'
import {View, type ViewStyle} from 'react-native'
import {contentWidth, usePageInset} from '#/components/screenSize'

interface PageHeadProps {
  style?: ViewStyle
  children: ReactNode
}

/** Stays above a page's list while that scrolls, and is as wide. */
export function PageHead({style, children}: PageHeadProps) {
  const inset = usePageInset()
  return (
    <View
      style={[
        {
          alignSelf: 'center',
          width: '100%',
          maxWidth: contentWidth + 2 * inset,
          paddingHorizontal: inset,
          paddingTop: inset,
        },
        style,
      ]}
    >
      {children}
    </View>
  )
}
