import {type ReactNode, useRef} from 'react'
import {ScrollView, type ViewStyle} from 'react-native'
import {usePagePadding} from '#/components/screenSize'
import {useKeyboardScrolling} from '#/platform/keyboard-scrolling'
import {steadyBar} from '#/platform/scroll-bar'

interface PageScrollProps {
  /** The layout of its content. */
  style: ViewStyle
  children: ReactNode
}

/** A page's content that is no list, and scrolls where it is longer than the page. */
export function PageScroll({style, children}: PageScrollProps) {
  const padding = usePagePadding()
  const scroller = useRef<ScrollView>(null)
  useKeyboardScrolling(scroller)
  return (
    <ScrollView
      ref={scroller}
      style={steadyBar}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[padding, style]}
    >
      {children}
    </ScrollView>
  )
}
