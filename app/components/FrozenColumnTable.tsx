import {type ReactNode, useId, useRef, useState} from 'react'
import {ScrollView, View, type ViewStyle} from 'react-native'
import {FittingText} from '#/components/FittingText'
import {Pressable} from '#/components/Pressable'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {useDrawnCount} from '#/components/useDrawnCount'
import {useSteadyHead} from '#/platform/steady-head'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export interface GridTableRow {
  /** Tells the row from others. */
  readonly id: string
  readonly title: string
  /** Under the title: a section, a total. */
  readonly secondLine?: string | undefined
  readonly secondLineColor?: string | undefined
  /** For a total, or for the row that the page is about. */
  readonly isEmphasised?: boolean
  /** One for each column. Texts and numbers need no view of their own. */
  readonly cells: readonly ReactNode[]
}

interface FrozenColumnTableProps {
  /** Heads the column that stays in place. */
  cornerLabel: string
  columns: readonly string[]
  rows: readonly GridTableRow[]
  /** The width of each column that scrolls. Without it they share the room there is, within limits. */
  columnWidth?: number
  onRowPress?: (index: number) => void
}

const titleWidth = 150
const narrowestColumn = 56
const widestColumn = 96

const cell: ViewStyle = {flex: 1, paddingHorizontal: space.small, justifyContent: 'center'}
/** Narrow, so that a figure such as 78.75% is not cut. */
const columnInset = 2

/** The width at which the last column in sight is cut: otherwise nobody would look for the others. */
function halfInSight(width: number, columns: number, room: number): number {
  const seen = room / width
  const isCut = Math.abs((seen % 1) - 0.5) < 0.3
  return seen < 1.5 || seen >= columns || isCut ? width : room / (Math.round(seen) - 0.5)
}

/**
 * A table that is wider than a phone: the first column stays while the others scroll sideways. Up and down scrolls
 * the page around it.
 */
export function FrozenColumnTable({
  cornerLabel,
  columns,
  rows,
  columnWidth: usualWidth,
  onRowPress,
}: FrozenColumnTableProps) {
  const colors = useColors()
  const id = useId()
  const drawn = useDrawnCount(rows.length, 4)
  const line = withOpacity(colors.fieldLine, 0.4)
  // Room for two lines of a name, also in large letters, and for a column's figures.
  const scale = useTextScale()
  const height = 52 * scale
  const titleRoom = Math.min(titleWidth * scale, 172)
  const [room, setRoom] = useState(0)
  const least = halfInSight((usualWidth ?? (scale > 1 ? 64 : narrowestColumn)) * scale, columns.length, room)
  const most = (usualWidth ?? widestColumn) * scale
  const width = Math.max(least, Math.min(most, room / columns.length))
  const column: ViewStyle = {...cell, paddingHorizontal: columnInset, alignItems: 'center', maxWidth: most}
  const table = useRef<View>(null)
  const corner = useRef<View>(null)
  const headers = useRef<View>(null)
  useSteadyHead(table, [corner, headers])
  const head = {height, zIndex: 1, backgroundColor: colors.surface}
  return (
    <View ref={table} style={[frame, {borderColor: line, backgroundColor: colors.surface}]}>
      <View style={{width: titleRoom, borderEndWidth: 1, borderColor: line}}>
        <View ref={corner} style={head}>
          <View id={id} role="columnheader" style={cell}>
            <Text {...headerLook} numberOfLines={1} isRoomFixed>
              {cornerLabel}
            </Text>
          </View>
        </View>
        {rows.map((row, index) => (
          <GridTableRowLabel key={row.id} id={id + index} {...{row, index, height, onRowPress}} />
        ))}
      </View>
      <ScrollView
        // The rows name the titles beside them as their own.
        role="table"
        horizontal
        onLayout={({nativeEvent}) => setRoom(nativeEvent.layout.width)}
        style={{flex: 1}}
        contentContainerStyle={{flexDirection: 'column', width: '100%', minWidth: columns.length * least}}
      >
        <View ref={headers} style={head}>
          <Headers titleId={id} columns={columns} column={column} room={width - 2 * columnInset} />
        </View>
        {rows.map((row, index) => (
          <RowCells
            key={row.id}
            titleId={id + index}
            {...{row, index, height, column, onRowPress}}
            areDrawn={index < drawn}
          />
        ))}
      </ScrollView>
    </View>
  )
}

const frame: ViewStyle = {
  flexDirection: 'row',
  width: '100%',
  borderWidth: 1,
  borderRadius: corners.medium,
  overflow: 'hidden',
}

const headerLook = {variant: 'caption', weight: 'bold', tone: 'muted'} as const

interface HeadersProps {
  titleId: string
  columns: readonly string[]
  column: ViewStyle
  room: number
}

const Headers = ({titleId, columns, column, room}: HeadersProps) => (
  <ScrollingLine titleId={titleId}>
    {columns.map((title, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: two tests may have one name
      <View key={place} role="columnheader" style={column}>
        <FittingText {...headerLook} text={title} room={room} size={13} numberOfLines={2} align="center" />
      </View>
    ))}
  </ScrollingLine>
)

/** The scrolling part of a row. A screen reader reads the row's title before it, although that stands elsewhere. */
function ScrollingLine({titleId, children}: {titleId: string; children: ReactNode}) {
  const owned = {'aria-owns': `${titleId} ${titleId}-cells`}
  return (
    <View role="row" style={{flex: 1}} {...owned}>
      {/* Where columns are as wide as they may get, they share the room that is left. */}
      <View id={`${titleId}-cells`} style={{flex: 1, flexDirection: 'row', justifyContent: 'space-around'}}>
        {children}
      </View>
    </View>
  )
}

interface RowProps {
  row: GridTableRow
  index: number
  height: number
  onRowPress: ((index: number) => void) | undefined
}

function GridTableRowLabel({id, row, index, height, onRowPress}: RowProps & {id: string}) {
  const {title, secondLine, secondLineColor, isEmphasised} = row
  const texts = (
    <>
      <Text weight={isEmphasised ? 'bold' : 'regular'} numberOfLines={secondLine ? 1 : 2} isRoomFixed>
        {title}
      </Text>
      {secondLine ? (
        <Text
          variant="caption"
          weight="medium"
          tone="muted"
          color={secondLineColor}
          numberOfLines={1}
          isRoomFixed
        >
          {secondLine}
        </Text>
      ) : null}
    </>
  )
  return (
    <View id={id} role="rowheader" style={[{height}, useRowLook(row, index)]}>
      {onRowPress ? (
        <Pressable onPress={() => onRowPress(index)} style={cell}>
          {texts}
        </Pressable>
      ) : (
        <View style={cell}>{texts}</View>
      )}
    </View>
  )
}

interface RowCellsProps extends RowProps {
  titleId: string
  column: ViewStyle
  areDrawn: boolean
}

function RowCells({titleId, row, index, height, column, onRowPress, areDrawn}: RowCellsProps) {
  const look = [{height}, useRowLook(row, index)]
  const line = areDrawn && (
    <ScrollingLine titleId={titleId}>
      {row.cells.map((content, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a cell belongs to its column's place
        <View key={place} role="cell" style={column}>
          {typeof content === 'string' || typeof content === 'number' ? (
            <Text variant="label" numberOfLines={1} isRoomFixed>
              {content}
            </Text>
          ) : (
            content
          )}
        </View>
      ))}
    </ScrollingLine>
  )
  if (!onRowPress) return <View style={look}>{line}</View>
  // For fingers alone: the keyboard and screen readers reach the title.
  return (
    <Pressable role="none" accessible={false} tabIndex={-1} onPress={() => onRowPress(index)} style={look}>
      {line}
    </Pressable>
  )
}

/** Both halves of a row have one background. */
function useRowLook({isEmphasised}: GridTableRow, index: number): ViewStyle {
  const colors = useColors()
  if (isEmphasised) return {backgroundColor: withOpacity(colors.brand, 0.08)}
  return index % 2 === 1 ? {backgroundColor: withOpacity(colors.track, 0.35)} : {}
}
