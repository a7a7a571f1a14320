import {type ReactElement, type ReactNode, useEffect, useState} from 'react'
import {EmptyListView, type EmptyListViewProps} from '#/components/EmptyListView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {ErrorView} from '#/components/ErrorView'
import {useSheetFoot} from '#/components/floating/SheetFoot'
import {useToldInPlace} from '#/components/floating/useToldInPlace'
import {LoadMoreIndicator} from '#/components/LoadMoreIndicator'
import {ReorderableList} from '#/components/ReorderableList'
import {ReorderHint} from '#/components/ReorderHint'
import {RowName, usualNameOf} from '#/components/rowName'
import {SkeletonList} from '#/components/SkeletonList'
import {useIsTextLarge, usePagePadding} from '#/components/screenSize'
import {inLines, TileLine} from '#/components/TileLine'
import {useIsReadyToDraw} from '#/components/useIsReadyToDraw'
import {useNextDay} from '#/components/useNextDay'
import {LongList} from '#/platform/long-list'
import {useLoadsOfYear} from '#/session/useLoadsOfYear'
import {useReturn} from '#/shell/router/shown'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import type {ListPage} from '#/state/ListPage'
import type {LoadingHolder, LoadState} from '#/state/LoadingHolder'
import {useHolderState} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

type ItemOf<List> = List extends readonly (infer Item)[]
  ? Item
  : List extends ListPage<infer Item>
    ? Item
    : never

interface HolderListProps<Data extends object, Part extends keyof Data & string, Item> {
  holder: LoadingHolder<Data>
  /** The list in the holder's state. Where it comes in pages, scrolling fetches the rest. */
  part: Part
  /** Other parts of the state without which no row can be drawn. */
  alongside?: readonly (keyof Data & string)[]
  /** Parts that the rows can do without, and show when they are there. */
  extras?: readonly (keyof Data & string)[]
  /** Draws a row. `handle` is for dragging it, where the order can be changed. */
  row: (item: Item, handle: ReactNode) => ReactNode
  /** Lets the user change the order: from one place to another, counted as it is before and after. */
  onMove?: ((from: number, to: number) => void) | false
  /** The text for an empty list, with the button that it offers. */
  empty: TextKey | EmptyListViewProps
  /** Picks the rows that are shown, and their order, from all that are loaded. */
  select?: (items: readonly ItemOf<Data[Part]>[]) => readonly Item[]
  /** Tells the rows apart; by their `id` unless told otherwise. */
  keyOf?: (item: NoInfer<Item>) => string
  /** A row's name for a screen reader, also behind those of its buttons; by default its `name` or `title`. */
  nameOf?: (item: NoInfer<Item>) => string | undefined
  /** Above the rows, where there are any; scrolls away with them. */
  header?: ReactElement | undefined
  /** Below the rows, where there are any. */
  footer?: ReactElement | undefined
  /** Above header and rows, also while there are no rows; scrolls away as well. */
  intro?: ReactElement | undefined
  /** Called each time that the rows are loaded again, for the parts around them. */
  onRefresh?: () => unknown
  /** False where no other page changes the list, or the holder hears of it: then returning loads nothing. */
  reloadsOnReturn?: boolean
  /** About how high a row is. */
  rowHeight?: number
  gap?: number
  /** For tiles: how many stand side by side. */
  columns?: number
  /** The search or filter that was sent to the server: with another one, the list begins at its top. */
  search?: string
  /** A choice that `select` reads: with another one, the list begins at its top, too. */
  siftedBy?: string | undefined
  /** For a list in a sheet, which has edges of its own, and no button over the last rows; some have buttons below. */
  isInSheet?: boolean | 'aboveButtons'
}

/**
 * The list of a holder, with all that belongs to one: rows that are on their way, an empty list, failures, pulling down
 * to load again, and further pages. It also loads again when somebody comes back to it from another page, where it may
 * have been changed, and when the next day begins.
 */
export function HolderList<Data extends object, Part extends keyof Data & string, Item = ItemOf<Data[Part]>>({
  holder,
  part,
  alongside = [],
  extras = [],
  row,
  onMove,
  empty,
  select = items => items as readonly unknown[] as readonly Item[],
  keyOf = item => (item as {id: string}).id,
  nameOf = usualNameOf,
  header,
  footer,
  intro,
  onRefresh,
  reloadsOnReturn = true,
  rowHeight = 72,
  gap = 8,
  columns = 1,
  search,
  siftedBy = '',
  isInSheet = false,
}: HolderListProps<Data, Part, Item>) {
  const {t} = useTexts()
  const colors = useColors()
  const pagePadding = usePagePadding()
  const sheetFoot = useSheetFoot(isInSheet === true)
  const {loads, [part]: list} = useHolderState(holder)
  const {status, error, reload} = useLoadsOfYear(holder, part, ...alongside)
  const ofExtras = useLoads(holder, ...extras)
  const reloadOwn = () => Promise.all([reload(), ofExtras.reload()])
  const reloadAll = () => Promise.all([reloadOwn(), onRefresh?.()])
  const reloadIfChanged = () => reloadsOnReturn && void reloadOwn()
  useReturn(reloadIfChanged)
  useNextDay(reloadIfChanged)
  const failure = status === 'failure' ? error : ofExtras.error
  const isReady = useIsReadyToDraw(
    useHolderState(holder, () => [part, ...alongside].every(name => holder.has(name))),
  )
  type Loaded = ItemOf<Data[Part]>
  const all = (Array.isArray(list) ? list : (list as ListPage<Loaded>).items) as readonly Loaded[]
  const items = isReady ? select(all) : []
  // In large letters the views above may push the list out of sight.
  const isInSight = !useIsTextLarge() || !intro
  useToldInPlace(holder, status === 'failure' && items.length === 0 && isInSight ? error : undefined)
  const more: LoadState | undefined = loads[`${part}.more`]
  const isPaged = useHolderState(holder, () => holder.isPaged(part))
  const isComplete = !isPaged || all.length >= (list as ListPage<Loaded>).total
  const retryMore = () => void holder.loadMore(part, 2 * items.length < all.length)
  // The rows belong to the search before until the next answer is there.
  const outcome = status === 'failure' ? error : list
  const purpose = [search, useHolderState(holder, () => holder.subjectOf(part))].join(' ')
  const [shown, setShown] = useState({outcome, purpose})
  if (shown.outcome !== outcome) setShown({outcome, purpose})
  const lookAt = (item: Item) => {
    const place = (all as readonly unknown[]).indexOf(item)
    if (place >= 0) holder.lookAt(part, place)
  }
  const isMoreToCome = isReady && status !== 'loading' && !isComplete && more?.status !== 'failure'
  // `select` may leave out all rows that have come so far. Nobody could scroll then to the next page.
  useEffect(() => {
    if (items.length === 0 && isMoreToCome) retryMore()
  })

  const insteadOfRows = () => {
    if (status === 'failure') return <ErrorView error={error} onRetry={reloadOwn} />
    if (!isReady || status !== 'success' || isMoreToCome)
      return <SkeletonList itemHeight={rowHeight} columns={columns} />
    return <EmptyListView {...(typeof empty === 'string' ? {message: t(empty)} : empty)} />
  }
  const drawLine = (line: readonly Item[]) => {
    // `items`, not the line: a second key may be pressed before the list has drawn the first one's change.
    if (onMove) return <ReorderableList {...{items, row, onMove, keyOf, nameOf, gap}} />
    if (columns > 1) return <TileLine {...{line, row, keyOf, nameOf, columns, gap}} />
    return <RowName name={nameOf(line[0]!)}>{row(line[0]!, null)}</RowName>
  }
  return (
    <LongList
      items={inLines(items, onMove ? items.length : columns)}
      keyOf={([first]) => (onMove ? 'all' : keyOf(first!))}
      row={drawLine}
      gap={gap}
      rowHeight={rowHeight}
      purpose={`${shown.purpose} ${siftedBy}`}
      contentStyle={isInSheet ? {paddingBottom: sheetFoot} : pagePadding}
      accent={colors.brand}
      waitText={t('Please Wait')}
      shade={colors.track}
      header={
        <>
          {intro}
          {failure && (items.length > 0 || status === 'success') ? (
            <ErrorNotice error={failure} onRetry={reloadAll} />
          ) : null}
          {items.length > 0 ? header : null}
          {onMove && items.length > 1 ? <ReorderHint /> : null}
        </>
      }
      footer={
        <>
          {items.length > 0 ? footer : null}
          {more?.status === 'failure' ? (
            <ErrorNotice error={more.error} onRetry={retryMore} />
          ) : (
            <LoadMoreIndicator isLoading={more?.status === 'loading'} />
          )}
        </>
      }
      empty={insteadOfRows()}
      onSight={isPaged ? ([first]) => lookAt(first!) : undefined}
      onRefresh={reloadAll}
      onNearEnd={isMoreToCome && more?.status !== 'loading' ? retryMore : undefined}
    />
  )
}
