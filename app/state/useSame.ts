import {useState} from 'react'
import {equalValues} from '#/state/equalValues'

/**
 * The value as it was, while the new one says the same: for a filter that a view makes anew each time it is drawn.
 * It holds no functions: each says something else, and React gives up on the page.
 */
export function useSame<Value>(value: Value): Value {
  const [kept, keep] = useState(value)
  if (equalValues(kept, value)) return kept
  keep(() => value)
  return value
}
