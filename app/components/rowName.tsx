import {createContext, type ReactNode, useContext} from 'react'

const Row = createContext('')

/** Around a row of a list: for a screen reader, the names of its buttons then also say to which row they belong. */
export function RowName({name, children}: {name: string | undefined; children: ReactNode}) {
  const outer = useContext(Row)
  return <Row value={[name, outer].filter(Boolean).join(', ')}>{children}</Row>
}

/** The name of the row that a view stands in; empty outside of lists. */
export const useRowName = (): string => useContext(Row)

/** A button's name together with its row's, where it stands in one. */
export function useNameInRow(label: string): string {
  const row = useRowName()
  return row ? `${label}: ${row}` : label
}

/** The name of most records. */
export function usualNameOf(record: unknown): string | undefined {
  const {name, title} = record as {name?: unknown; title?: unknown}
  return [name, title].find(text => typeof text === 'string')
}
