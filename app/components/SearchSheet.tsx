import type {ReactNode} from 'react'
import {useWindowDimensions, View} from 'react-native'
import {searchDelay} from '#/components/SearchBar'
import {SearchField} from '#/components/SearchField'
import {Text} from '#/components/Text'
import {space} from '#/shell/theme/measures'

interface SearchSheetProps {
  title: string
  hint: string
  /** Called a moment after the last letter. */
  onSearch: (text: string) => void
  /** Between the search and its results. */
  filters?: ReactNode
  /** Under the list: the button that ends a choice of several. */
  action?: ReactNode
  /** The list; it takes the room that is left. */
  children: ReactNode
}

/** Lets the user search among thousands. As high as a sheet may be, so that nothing moves while one types. */
export function SearchSheet({title, hint, onSearch, filters, action, children}: SearchSheetProps) {
  const {height} = useWindowDimensions()
  return (
    <View style={{flexShrink: 1, height, gap: space.medium}}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      <SearchField hint={hint} onChange={onSearch} delay={searchDelay} />
      {filters}
      <View style={{flex: 1}}>{children}</View>
      {action}
    </View>
  )
}
