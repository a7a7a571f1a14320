import type {ReactNode} from 'react'
import {View} from 'react-native'
import {PillRow} from '#/components/PillRow'
import {SearchField} from '#/components/SearchField'
import {contentWidth, usePageInset} from '#/components/screenSize'

interface SearchBarProps {
  hint: string
  /** Called a moment after the last letter. */
  onSearch: (text: string) => void
  /** Filters beside one another; where there is no room for all, they scroll. */
  filters?: ReactNode
}

/** Stays above a long list while that scrolls. */
export function SearchBar({hint, onSearch, filters}: SearchBarProps) {
  const inset = usePageInset()
  return (
    <View style={{alignSelf: 'center', width: '100%', maxWidth: contentWidth + 2 * inset, paddingTop: 8}}>
      <View style={{paddingHorizontal: inset, paddingBottom: 8}}>
        <SearchField hint={hint} onChange={onSearch} delay={searchDelay} />
      </View>
      {filters ? (
        <View style={{paddingHorizontal: inset, paddingBottom: 8}}>
          <PillRow inset={inset}>{filters}</PillRow>
        </View>
      ) : null}
    </View>
  )
}

/** Milliseconds after the last letter. */
export const searchDelay = 350
