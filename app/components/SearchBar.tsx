import type {ReactNode} from 'react'
import {PageHead} from '#/components/PageHead'
import {PillRow} from '#/components/PillRow'
import {SearchField} from '#/components/SearchField'
import {stacked} from '#/shell/theme/layouts'

interface SearchBarProps {
  hint: string
  /** Called a moment after the last letter. */
  onSearch: (text: string) => void
  /** Filters beside one another; where there is no room for all, they scroll. */
  filters?: ReactNode
  /** Above the search: the choice of a list to search in. */
  children?: ReactNode
}

/** Stays above a long list while that scrolls. */
export const SearchBar = ({hint, onSearch, filters, children}: SearchBarProps) => (
  <PageHead style={stacked.small}>
    {children}
    <SearchField hint={hint} onChange={onSearch} delay={searchDelay} />
    {filters ? <PillRow>{filters}</PillRow> : null}
  </PageHead>
)

/** Milliseconds after the last letter. */
export const searchDelay = 350
