import type {ScrollView, View} from 'react-native'

/** Scrolls a row sideways until the item in it is in sight, with its neighbours. */
export function scrollToItem(row: ScrollView, _content: View, item: View, _direction: 'rtl' | 'ltr'): void {
  const element: HTMLElement = row.getScrollableNode()
  const middleOf = (box: DOMRect) => box.left + box.width / 2
  const [wanted, present] = [item as unknown as HTMLElement, element].map(one =>
    middleOf(one.getBoundingClientRect()),
  )
  element.scrollLeft += wanted! - present!
}
