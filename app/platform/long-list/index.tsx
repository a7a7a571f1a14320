import {useEffect, useRef, useState} from 'react'
import {FlatList, RefreshControl, View, type ViewToken} from 'react-native'
import type {LongListProps} from '#/platform/long-list/LongListProps'

/** So many rows beyond those that are seen will be there by the time one gets to them. */
const reserve = 10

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
  isFromFoot = false,
  onRefresh,
  onDrawn,
  onNearEnd,
}: LongListProps<Item>) {
  const [isRefreshing, setIsRefreshing] = useState(false)
  const list = useRef<FlatList<Item>>(null)
  useEffect(() => {
    list.current?.scrollToOffset({offset: 0, animated: false})
  }, [purpose])
  const tell = useRef(onDrawn)
  useEffect(() => {
    tell.current = onDrawn
  })
  // A list wants the same function for as long as it lives.
  const [noteSeen] = useState(() => ({viewableItems: seen}: {viewableItems: readonly ViewToken[]}) => {
    const places = seen.flatMap(({index}) => index ?? [])
    if (places.length > 0) tell.current?.(Math.max(0, places[0]! - reserve), places.at(-1)! + 1 + reserve)
  })
  const refresh = () => {
    setIsRefreshing(true)
    onRefresh?.().finally(() => setIsRefreshing(false))
  }
  return (
    <FlatList
      ref={list}
      inverted={isFromFoot && items.length > 0}
      {...(isFromFoot && {
        maintainVisibleContentPosition: {minIndexForVisible: 0, autoscrollToTopThreshold: 80},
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
      onViewableItemsChanged={onDrawn ? noteSeen : null}
      onEndReached={onNearEnd ?? null}
      onEndReachedThreshold={0.5}
      // Three screens on either side of what is seen: by itself it would keep ten, with all of their pictures.
      windowSize={7}
    />
  )
}

interface RowProps<Item> extends Pick<LongListProps<Item>, 'row' | 'gap'> {
  item: Item
  next: Item | undefined
}

/** The list draws all its cells again with each page that comes; what stands in them stays as it is. */
function Row<Item>({item, next, row, gap}: RowProps<Item>) {
  return <View style={{paddingBottom: gap}}>{row(item, next)}</View>
}
