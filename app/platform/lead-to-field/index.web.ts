import type {TextInput, View} from 'react-native'

/** Puts the cursor into a field, or the focus on it, and has all of its `frame` seen. */
export function leadToField(field: TextInput | View | null, frame: View | null): void {
  const [control, area] = [field, frame] as unknown as (HTMLElement | null)[]
  control?.focus({preventScroll: true})
  area?.scrollIntoView({block: 'nearest'})
}
