import type {Records, Stored} from './Records'
import {invalid} from './refusals'

/** Numbers records anew in the order of the given ids, which must name each of them once. */
export function reorder<T extends {readonly sort_order: number}>(
  records: Records<T>,
  present: readonly Stored<T>[],
  orderedIds: readonly string[],
): readonly Stored<T>[] {
  const ordered = orderedIds.flatMap(id => present.find(record => record.id === id) ?? [])
  if (new Set(ordered).size !== present.length || orderedIds.length !== present.length) {
    throw invalid('ordered_ids', {
      ar: 'تغيّرت القائمة في هذه الأثناء. حدّثها وأعد الترتيب.',
      en: 'The list has changed in the meantime. Refresh it and order it again.',
    })
  }
  return ordered.map((record, index) => records.change(record, {sort_order: index + 1} as Partial<Stored<T>>))
}
