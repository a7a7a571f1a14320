import {type ReactNode, useRef, useState} from 'react'
import {View} from 'react-native'
import {dropPlace} from '#/components/dropPlace'
import {type MoreOptionsItem, openMenu} from '#/components/floating/openMenu'
import {Icon} from '#/components/Icon'
import {RowName, useNameInRow, usualNameOf} from '#/components/rowName'
import {transition} from '#/components/transition'
import {arrowDownIcon} from '#/icons/arrowDownIcon'
import {arrowUpIcon} from '#/icons/arrowUpIcon'
import {dotsSixVerticalIcon} from '#/icons/dotsSixVerticalIcon'
import {DragHandle} from '#/platform/drag-handle'
import {useTexts} from '#/shell/texts/useTexts'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface ReorderableListProps<Item> {
  items: readonly Item[]
  /** The row puts the handle, by which it is dragged, where it likes. */
  row: (item: Item, handle: ReactNode) => ReactNode
  /** From one place to another, both counted in the list as it is before and after. Without it the order is fixed. */
  onMove: ((from: number, to: number) => void) | false
  /** Tells the rows apart; by their `id` unless told otherwise. */
  keyOf?: (item: Item) => string
  /** The rows' names; their `name` or `title` unless told otherwise. */
  nameOf?: ((item: Item) => string | undefined) | undefined
  gap?: number
}

interface Drag {
  readonly from: number
  readonly to: number
  readonly distance: number
  /** How far the rows in between move aside. */
  readonly room: number
}

/** Rows whose order the user changes: by dragging, with the arrow keys, or from the handle's own menu. */
export function ReorderableList<Item>({
  items,
  row,
  onMove,
  keyOf = item => (item as {id: string}).id,
  nameOf = usualNameOf,
  gap = 8,
}: ReorderableListProps<Item>) {
  const [drag, setDrag] = useState<Drag>()
  const heights = useRef(new Map<string, number>())
  const move = (from: number, to: number) => {
    if (onMove && to !== from && to >= 0 && to < items.length) onMove(from, to)
  }
  const rowHeights = () => items.map(item => (heights.current.get(keyOf(item)) ?? 0) + gap)
  const follow = (from: number, pulled: number) => {
    const all = rowHeights()
    const room = (rows: readonly number[]) => rows.reduce((sum, height) => sum + height, 0)
    // Beyond its ends the list would grow, and the page scroll on and on.
    const distance = Math.max(-room(all.slice(0, from)), Math.min(room(all.slice(from + 1)), pulled))
    setDrag({from, to: dropPlace(all, from, distance), distance, room: all[from]!})
  }
  const drop = (from: number, distance: number | undefined) => {
    setDrag(undefined)
    if (distance !== undefined) move(from, dropPlace(rowHeights(), from, distance))
  }
  return (
    <View>
      {items.map((item, index) => (
        <View
          key={keyOf(item)}
          onLayout={event => {
            heights.current.set(keyOf(item), event.nativeEvent.layout.height)
          }}
          style={[
            {marginBottom: gap, transform: [{translateY: shiftOf(index, drag)}]},
            index === drag?.from && {
              zIndex: 1,
              borderRadius: corners.large,
              boxShadow: '0 8px 24px #00000033',
            },
            drag && index !== drag.from && transition('transform', 150),
          ]}
        >
          <RowName name={nameOf(item)}>
            {row(
              item,
              onMove && items.length > 1 && (
                <ReorderHandle
                  index={index}
                  count={items.length}
                  onDrag={distance => follow(index, distance)}
                  onDrop={distance => drop(index, distance)}
                  onMove={to => move(index, to)}
                />
              ),
            )}
          </RowName>
        </View>
      ))}
    </View>
  )
}

function shiftOf(index: number, drag: Drag | undefined): number {
  if (!drag) return 0
  if (index === drag.from) return drag.distance
  if (index > drag.from && index <= drag.to) return -drag.room
  if (index < drag.from && index >= drag.to) return drag.room
  return 0
}

interface ReorderHandleProps {
  index: number
  count: number
  onDrag: (distance: number) => void
  onDrop: (distance: number | undefined) => void
  onMove: (to: number) => void
}

function ReorderHandle({index, count, onDrag, onDrop, onMove}: ReorderHandleProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const place = useRef<View>(null)
  const up: MoreOptionsItem = {icon: arrowUpIcon, label: t('Move up'), onPress: () => onMove(index - 1)}
  const down: MoreOptionsItem = {icon: arrowDownIcon, label: t('Move down'), onPress: () => onMove(index + 1)}
  const label = useNameInRow(t('Move, place {place} of {count}', {place: index + 1, count}))
  const ways = [index > 0 && up, index < count - 1 && down].filter(way => way !== false)
  return (
    <View ref={place}>
      <DragHandle
        label={label}
        onDrag={onDrag}
        onDrop={onDrop}
        onPress={() => openMenu(page, place, ways, label)}
        onStep={step => onMove(index + step)}
      >
        <View style={{width: 44, height: 44, alignItems: 'center', justifyContent: 'center'}}>
          <Icon icon={dotsSixVerticalIcon} size={20} color={colors.asText(colors.mutedText)} />
        </View>
      </DragHandle>
    </View>
  )
}
