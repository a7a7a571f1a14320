import {useEffect, useRef, useState} from 'react'
import {FlatList, RefreshControl, View} from 'react-native'
import {DragArea, DragAreaAround} from '#/platform/drag-area/DragArea'
import {firstScreen} from '#/platform/long-list/drawnRows'
import type {LongListProps} from '#/platform/long-list/LongListProps'
import {useLatest} from '#/state/useLatest'

/** In points: so near the foot the list follows new items. */
const footHeight = 80

export function LongList<Item>({
  items,
  keyOf,
  row,
  header,
  footer,
  empty,
  purpose,
  contentStyle,
  accent,
  waitText,
  gap,
  rowHeight = 72,
  isFromFoot = false,
  onFoot,
  onSight,
  onRefresh,
  onNearEnd,
}: LongListProps<Item>) {
  const see = useLatest(onSight)
  // The list takes no other listener later.
  const [tellSight] = useState(() => ({viewableItems: [seen]}: {viewableItems: readonly {item: Item}[]}) => {
    if (seen) see.current?.(seen.item)
  })
  const [isRefreshing, setIsRefreshing] = useState(false)
  const list = useRef<FlatList<Item>>(null)
  useEffect(() => {
    list.current?.scrollToOffset({offset: 0, animated: false})
  }, [purpose])
  const [area] = useState(
    () =>
      new DragArea(() => {
        const view = list.current?.getNativeScrollRef() as View | null | undefined
        return view
          ? {view, scrollTo: offset => list.current?.scrollToOffset({offset, animated: false})}
          : undefined
      }),
  )
  const refresh = () => {
    setIsRefreshing(true)
    onRefresh?.().finally(() => setIsRefreshing(false))
  }
  return (
    <DragAreaAround value={area}>
      <FlatList
        ref={list}
        {...area.listeners}
        onScroll={event => {
          area.listeners.onScroll(event)
          onFoot?.(event.nativeEvent.contentOffset.y <= footHeight)
        }}
        inverted={isFromFoot && items.length > 0}
        {...(isFromFoot && {
          maintainVisibleContentPosition: {minIndexForVisible: 0, autoscrollToTopThreshold: footHeight},
        })}
        data={items}
        keyExtractor={keyOf}
        renderItem={({item, index}) => <Row {...{item, row, gap}} next={items[index + 1]} />}
        ListHeaderComponent={header ?? null}
        ListFooterComponent={footer ?? null}
        ListEmptyComponent={empty ?? null}
        contentContainerStyle={[{flexGrow: 1}, contentStyle]}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        {...(onRefresh
          ? {
              refreshControl: (
                <RefreshControl
                  aria-label={waitText}
                  refreshing={isRefreshing}
                  onRefresh={refresh}
                  colors={[accent]}
                  tintColor={accent}
                />
              ),
            }
          : {})}
        onEndReached={onNearEnd ?? null}
        onEndReachedThreshold={0.5}
        onViewableItemsChanged={tellSight}
        initialNumToRender={Math.ceil(firstScreen / (rowHeight + gap))}
        // Three screens on either side of the visible one: by itself it would keep ten, with all of their pictures.
        windowSize={7}
      />
    </DragAreaAround>
  )
}

interface RowProps<Item> extends Pick<LongListProps<Item>, 'row' | 'gap'> {
  item: Item
  next: Item | undefined
}

/** The list draws all its cells again with each page that comes; the rows in them stay as they are. */
function Row<Item>({item, next, row, gap}: RowProps<Item>) {
  return <View style={{paddingBottom: gap}}>{row(item, next)}</View>
}
