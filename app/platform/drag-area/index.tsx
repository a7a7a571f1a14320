import {type RefObject, useState} from 'react'
import {ScrollView, type ScrollViewProps} from 'react-native'
import {DragArea, DragAreaAround} from '#/platform/drag-area/DragArea'

/** A scroll view in which rows are dragged to other places: at its edges it scrolls along. */
export function DragScrollView({ref, ...rest}: ScrollViewProps & {ref: RefObject<ScrollView | null>}) {
  const [area] = useState(
    () =>
      new DragArea(() => {
        const view = ref.current?.getNativeScrollRef()
        return view ? {view, scrollTo: y => ref.current?.scrollTo({y, animated: false})} : undefined
      }),
  )
  return (
    <DragAreaAround value={area}>
      <ScrollView ref={ref} {...rest} {...area.listeners} scrollEventThrottle={16} />
    </DragAreaAround>
  )
}
