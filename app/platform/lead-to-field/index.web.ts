import type {TextInput, View} from 'react-native'

/** Puts the cursor or the focus into a field, and scrolls until all of its `frame` is seen. */
export function leadToField(field: TextInput | View | null, frame: View | null): void {
  const [control, area] = [field, frame] as unknown as (HTMLElement | null)[]
  control?.focus({preventScroll: true})
  area?.scrollIntoView({block: 'nearest'})
}
