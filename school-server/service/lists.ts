import {invalid} from './refusals'
import type {ListOrderInput} from './schema.generated'

interface ListInput {
  readonly limit?: number | null
  readonly offset?: number | null
  readonly order?: ListOrderInput | null
}

const usualLimit = 20
const largestLimit = 500

type Order<T> = (one: T, other: T) => number

/** One page of a list. The order that the caller asks for wins over the list's own. */
export function page<T extends object>(records: readonly T[], input?: ListInput | null, ownOrder?: Order<T>) {
  const order = input?.order ? askedOrder(input.order, records[0]) : ownOrder
  const sorted = order ? [...records].sort(order) : records
  const from = Math.max(0, input?.offset ?? 0)
  const limit = Math.min(Math.max(0, input?.limit ?? usualLimit), largestLimit)
  return {items: sorted.slice(from, from + limit), total: records.length}
}

/** A list that is never paged. */
export const all = <T>(items: readonly T[]) => ({items, total: items.length})

/** Orders records by the first field, and where that is equal by the next. */
export const by =
  <T>(...fields: readonly (keyof T)[]): Order<T> =>
  (one, other) => {
    const field = fields.find(candidate => one[candidate] !== other[candidate])
    if (field === undefined) return 0
    return (one[field] ?? '') < (other[field] ?? '') ? -1 : 1
  }

export const backwards =
  <T>(order: Order<T>): Order<T> =>
  (one, other) =>
    order(other, one)

export const newestFirst = backwards(by<{readonly created_at: string}>('created_at'))

function askedOrder<T extends object>({field, direction}: ListOrderInput, example: T | undefined): Order<T> {
  if (example && !(field in example)) {
    throw invalid('order.field', {ar: 'لا يمكن الترتيب بهذا الحقل', en: `There is no ordering by ${field}`})
  }
  const order = by(field as keyof T)
  return direction === 'DESC' ? backwards(order) : order
}
