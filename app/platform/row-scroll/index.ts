import {Platform, type ScrollView, type View} from 'react-native'

/** In points: so much of the item before is still seen. */
const before = 96

/** Scrolls a row sideways until the item in it is in sight, with its neighbours. */
export function scrollToItem(row: ScrollView, content: View, item: View, direction: 'rtl' | 'ltr'): void {
  const show = (place: number) => row.scrollTo({x: Math.max(0, place - before), animated: false})
  item.measureLayout(content, (left, _top, width) => {
    // An iPhone scrolls from where the lines begin, and measures from the left all the same.
    if (Platform.OS === 'ios' && direction === 'rtl') {
      content.measure((_x, _y, fullWidth) => show(fullWidth - left - width))
    } else show(left)
  })
}
