import type {ReactNode} from 'react'
import {View} from 'react-native'
import {useIsTextLarge} from '#/components/screenSize'
import {wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

interface RowTextProps {
  /** Stands behind the words. */
  end: ReactNode
  /** Between the lines of the words. */
  gap?: number
  children: ReactNode
}

/**
 * For a view with `flexDirection: 'row'`: the row's words, and a view at its end. That goes below the words where large
 * letters leave no room for both.
 */
export function RowText({end, gap = 0, children}: RowTextProps) {
  const words = <View style={{flex: 1, gap}}>{children}</View>
  if (!useIsTextLarge()) {
    return (
      <>
        {words}
        {end}
      </>
    )
  }
  return (
    <View style={{flex: 1, gap: space.tiny}}>
      <View style={{flexDirection: 'row'}}>{words}</View>
      {end ? <View style={[wrapped.small, {rowGap: space.tiny}]}>{end}</View> : null}
    </View>
  )
}
