import type {ScrollView, View} from 'react-native'

/** Scrolls a row sideways until something in it is in sight, with its neighbours. */
export const scrollToItem = (_row: ScrollView, _content: View, item: View): void =>
  (item as unknown as HTMLElement).scrollIntoView({block: 'nearest', inline: 'center'})
