import {useState} from 'react'
import {equalValues} from '#/state/equalValues'

/**
 * The value as it was, while the new one says the same: for a filter that a view makes anew each time it is drawn.
 * Not for functions: a new one never says the same, and React would draw the page again without end.
 */
export function useSame<Value>(value: Value): Value {
  const [kept, keep] = useState(value)
  if (equalValues(kept, value)) return kept
  keep(() => value)
  return value
}
