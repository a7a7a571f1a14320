import {useState} from 'react'
import {View} from 'react-native'
import {Dot} from '#/components/Dot'
import {daysWidth} from '#/components/daysWidth'
import {calendarMonthTitle, formatDayMonthYear, parseIsoDate, weekdayLabel} from '#/components/format/dates'
import {useToday} from '#/components/format/useNow'
import {IconButton} from '#/components/IconButton'
import {Pressable} from '#/components/Pressable'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {dayOnPage, daysOfPage, type GridMode, pagesBetween} from '#/features/calendar/calendarPages'
import {type CalendarContent, type DayMark, eventsOnDay, marksOf} from '#/features/calendar/dayEvents'
import {markColors, markLabels} from '#/features/calendar/markColors'
import {caretLeftIcon} from '#/icons/caretLeftIcon'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {Pager} from '#/platform/pager'
import {weekStartDayFromWeekend} from '#/session/weekStart'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

const rowHeight = 52
/** How many pages lie ready on either side; beyond them the pager begins anew. */
const reach = 12
const places = Array.from({length: 2 * reach + 1}, (_, index) => index - reach)

interface CalendarGridProps {
  mode: GridMode
  content: CalendarContent
  selectedDay: string
  onSelect: (day: string) => void
  /** A day on the page that is shown. */
  focusedDay: string
  onTurn: (day: string) => void
}

/** The days of a week or a month with their marks; the pages are turned by swiping or by the arrows. */
export function CalendarGrid({mode, focusedDay, onTurn, ...days}: CalendarGridProps) {
  const {t, direction} = useTexts()
  const weekStart = weekStartDayFromWeekend(days.content.weekendDays)
  const [middle, setMiddle] = useState(focusedDay)
  const offset = pagesBetween(mode, middle, focusedDay, weekStart)
  if (Math.abs(offset) >= reach) setMiddle(focusedDay)
  const turn = (pages: number) => onTurn(dayOnPage(mode, focusedDay, pages))
  const rows = mode === 'week' ? 1 : 6
  return (
    <View style={stacked.tiny}>
      <PageTitle mode={mode} day={focusedDay} onTurn={turn} />
      <WeekdayNames days={daysOfPage('week', focusedDay, weekStart)} />
      <View style={{height: rows * rowHeight}}>
        <Pager
          key={`${mode} ${weekStart} ${middle}`}
          label={t('School Calendar')}
          direction={direction}
          index={reach + offset}
          onChange={index => turn(index - reach - offset)}
          pages={places.map(place => {
            const pagesAway = place - offset
            const day = dayOnPage(mode, focusedDay, pagesAway)
            return (
              <View key={place} style={{flex: 1}}>
                {Math.abs(pagesAway) > 1 ? null : (
                  <DaysPage
                    {...days}
                    days={daysOfPage(mode, day, weekStart)}
                    month={mode === 'month' ? day.slice(0, 7) : undefined}
                  />
                )}
              </View>
            )
          })}
        />
      </View>
    </View>
  )
}

interface PageTitleProps {
  mode: GridMode
  day: string
  onTurn: (pages: number) => void
}

function PageTitle({mode, day, onTurn}: PageTitleProps) {
  const {t, language} = useTexts()
  const isWeek = mode === 'week'
  return (
    <View style={{flexDirection: 'row', alignItems: 'center'}}>
      <IconButton
        icon={caretLeftIcon}
        directional
        label={t(isWeek ? 'Previous week' : 'Previous month')}
        onPress={() => onTurn(-1)}
      />
      <Text role="heading" weight="bold" align="center" grow>
        {calendarMonthTitle(parseIsoDate(day)!, language)}
      </Text>
      <IconButton
        icon={caretRightIcon}
        directional
        label={t(isWeek ? 'Next week' : 'Next month')}
        onPress={() => onTurn(1)}
      />
    </View>
  )
}

const column = {width: daysWidth(1), alignItems: 'center'} as const

function WeekdayNames({days}: {days: readonly string[]}) {
  const {language} = useTexts()
  const isLarge = useIsTextLarge()
  // In Arabic the short names are the long ones.
  const weekday = isLarge ? 'narrow' : language === 'en' ? 'short' : 'long'
  const short = new Intl.DateTimeFormat(language, {weekday})
  return (
    <View style={{flexDirection: 'row'}} aria-hidden>
      {days.map(day => (
        <View key={day} style={column}>
          <Text size={11} tone="muted" numberOfLines={1} isRoomFixed>
            {short.format(parseIsoDate(day)!)}
          </Text>
        </View>
      ))}
    </View>
  )
}

interface DaysPageProps extends Pick<CalendarGridProps, 'content' | 'selectedDay' | 'onSelect'> {
  days: readonly string[]
  /** The month of the page; days of its neighbours are paler. */
  month: string | undefined
}

function DaysPage({days, month, content, selectedDay, onSelect}: DaysPageProps) {
  const today = useToday()
  return (
    <View style={{flexDirection: 'row', flexWrap: 'wrap'}}>
      {days.map(day => {
        const events = eventsOnDay(day, content)
        return (
          <DayCell
            key={day}
            day={day}
            marks={marksOf(events)}
            isToday={day === today}
            isSelected={day === selectedDay}
            isOutside={month !== undefined && !day.startsWith(month)}
            isWeekend={content.weekendDays.includes(parseIsoDate(day)!.getDay())}
            onPress={() => onSelect(day)}
          />
        )
      })}
    </View>
  )
}

interface DayCellProps {
  day: string
  marks: readonly DayMark[]
  isToday: boolean
  isSelected: boolean
  isOutside: boolean
  isWeekend: boolean
  onPress: () => void
}

function DayCell({day, marks, isToday, isSelected, isOutside, isWeekend, onPress}: DayCellProps) {
  const texts = useTexts()
  const colors = useColors()
  const date = parseIsoDate(day)!
  const name = `${weekdayLabel(date, texts)} ${formatDayMonthYear(date, texts.language)}`
  const tone = isSelected ? 'onFill' : isToday ? 'accent' : isWeekend || isOutside ? 'muted' : 'text'
  return (
    <Pressable
      label={[name, ...marks.map(mark => texts.t(markLabels[mark]))].join(', ')}
      isChosen={isSelected}
      onPress={onPress}
      style={[column, {height: rowHeight, paddingTop: space.hair, gap: space.hair}]}
    >
      <View
        style={[
          {
            width: 36,
            height: 36,
            borderRadius: corners.round,
            alignItems: 'center',
            justifyContent: 'center',
          },
          isToday && {borderWidth: 1.5, borderColor: colors.asText(colors.brand)},
          isSelected && {backgroundColor: colors.asFill(colors.brand)},
        ]}
      >
        <Text tone={tone} weight={isToday || isSelected ? 'bold' : 'regular'}>
          {date.getDate()}
        </Text>
      </View>
      <View style={{flexDirection: 'row', gap: 3}}>
        {marks.map(mark => (
          <Dot key={mark} size={6} color={markColors[mark]} />
        ))}
      </View>
    </Pressable>
  )
}
