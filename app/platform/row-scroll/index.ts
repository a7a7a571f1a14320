import type {ScrollView, View} from 'react-native'

/** So much of what comes before is still seen. */
const before = 96

/** Scrolls a row sideways until something in it is in sight, with its neighbours. */
export const scrollToItem = (row: ScrollView, content: View, item: View): void =>
  item.measureLayout(content, left => row.scrollTo({x: Math.max(0, left - before), animated: false}))
