import {showAppSnackbar} from '#/components/floating/snackbar'
import {translate} from '#/shell/texts/translate'
import {equalValues} from '#/state/equalValues'

interface Row {
  readonly id: string
}

const saidOf = (row: Row) =>
  Object.entries(row).filter(
    ([name, value]) => name !== 'id' && !name.endsWith('_at') && typeof value !== 'object',
  )

/** Says so where what was just recorded stands there twice: alike in everything, and by the same person. */
export function tellTwice<Item extends Row>(
  rows: readonly Item[] | undefined,
  made: Item,
  name: string,
): void {
  const isTwice = rows?.some(row => row.id !== made.id && equalValues(saidOf(row), saidOf(made)))
  if (isTwice) showAppSnackbar(translate('finance.twice', {name}), 'warning')
}
