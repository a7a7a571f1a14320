import {type ReactNode, useState} from 'react'
import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {formatIsoDate, parseIsoDate} from '#/components/format/dates'
import {useToday} from '#/components/format/useNow'
import {PageScroll} from '#/components/PageScroll'
import {SkeletonList} from '#/components/SkeletonList'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {CalendarBloc, monthOf} from '#/features/calendar/CalendarBloc'
import {CalendarDayDetails} from '#/features/calendar/CalendarDayDetails'
import {CalendarGrid} from '#/features/calendar/CalendarGrid'
import {CalendarLegend} from '#/features/calendar/CalendarLegend'
import type {CalendarViewMode} from '#/features/calendar/CalendarViewMode'
import {ClassesChooser} from '#/features/calendar/ClassesChooser'
import {DayNavigatorHeader} from '#/features/calendar/DayNavigatorHeader'
import {type CalendarContent, eventsOnDay} from '#/features/calendar/dayEvents'
import {type CalendarSection, type ShownClasses, useShownClasses} from '#/features/calendar/useShownClasses'
import {useSession} from '#/session/useSession'
import {stacked} from '#/shell/theme/layouts'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface SchoolCalendarProps {
  mode: CalendarViewMode
  /** The section whose lessons are shown at first. */
  section?: CalendarSection | undefined
  /** The term whose lessons are shown; the present one without it. */
  termId?: string | undefined
  /** Above everything; scrolls away with it. */
  header?: ReactNode
}

/** Holidays, lessons and dated posts, by day, week or month, and all entries of the chosen day. */
export function SchoolCalendar({mode, section, termId, header}: SchoolCalendarProps) {
  const today = useToday()
  const {weekendDays} = useSession()
  const calendar = useHolder(CalendarBloc)
  const {holidays, posts, loads} = useHolderState(calendar)
  const classes = useShownClasses(section, termId)
  // Without a choice this is today, and tomorrow the next day.
  const [chosenDay, setChosenDay] = useState<string>()
  const [turnedTo, setTurnedTo] = useState<string>()
  const selectedDay = chosenDay ?? today
  const focusedDay = turnedTo ?? selectedDay
  const select = (day: string, page?: string) => {
    setChosenDay(day === today ? undefined : day)
    setTurnedTo(page)
  }

  const unknownDay = [selectedDay, focusedDay].find(day => !posts.months.has(monthOf(day)))
  useLoad(() => calendar.loadHolidays())
  // The day's month may have been loaded together with others that failed.
  const hasMoreFailed = loads['posts.more']?.status === 'failure'
  useLoad(() => unknownDay && calendar.loadPostsAround(unknownDay), [unknownDay, posts, hasMoreFailed])
  useRefreshWhenShownAgain(() => {
    void calendar.reload('holidays')
    void calendar.refreshPostsAround(focusedDay)
    void classes.loads?.reload()
  })

  const {slots, year} = classes
  const content: CalendarContent = {holidays, posts: posts.items, slots, year, weekendDays}
  return (
    <PageScroll style={stacked.large}>
      {header}
      <ClassesChooser classes={classes} />
      {mode === 'day' ? (
        <DayNavigatorHeader
          date={parseIsoDate(selectedDay)!}
          onChange={date => select(formatIsoDate(date))}
        />
      ) : (
        <>
          <CalendarGrid
            mode={mode}
            content={content}
            selectedDay={selectedDay}
            onSelect={day => select(day, focusedDay)}
            focusedDay={focusedDay}
            onTurn={setTurnedTo}
          />
          <CalendarLegend />
        </>
      )}
      <SelectedDay day={selectedDay} content={content} classes={classes} />
    </PageScroll>
  )
}

interface SelectedDayProps {
  day: string
  content: CalendarContent
  classes: ShownClasses
}

/** The entries of the day, and the reason when some are missing. */
function SelectedDay({day, content, classes}: SelectedDayProps) {
  const calendar = useHolder(CalendarBloc)
  const {posts} = useHolderState(calendar)
  const parts = [useLoads(calendar, 'holidays'), useLoads(calendar, 'posts'), classes.loads]
  const failed = parts.find(part => part?.status === 'failure')
  const isComplete = posts.months.has(monthOf(day)) && parts.every(part => !part || part.status === 'success')
  return (
    <View>
      {failed ? <ErrorNotice error={failed.error} onRetry={() => void failed.reload()} /> : null}
      <CalendarDayDetails
        events={eventsOnDay(day, content)}
        areOwnClasses={classes.areOwn}
        isComplete={isComplete}
        placeholder={failed ? null : <SkeletonList count={2} />}
      />
    </View>
  )
}
