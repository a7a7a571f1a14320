import {formatIsoDate, parseIsoDate} from '#/components/format/dates'
import {CalendarRepository} from '#/features/calendar/CalendarRepository'
import type {HolidayFields} from '#/features/calendar/fragments.generated'
import type {
  AnnouncementCalendar,
  HolidayCreateInput,
  HolidayUpdateInput,
} from '#/features/calendar/operations.generated'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

export type HolidayInfo = HolidayFields
/** An announcement that is due on a day. */
export type CalendarPost = AnnouncementCalendar

interface DatedPosts {
  /** The months whose posts have been loaded, as 2025-03. */
  readonly months: ReadonlySet<string>
  readonly items: readonly CalendarPost[]
}

interface CalendarState {
  readonly holidays: readonly HolidayInfo[]
  readonly posts: DatedPosts
}

const monthsAround = 3

/** The school's holidays and dated posts, as one page shows and changes them. Days are ISO texts. */
export class CalendarBloc extends LoadingHolder<CalendarState> {
  #asked: readonly string[] = []

  constructor(private readonly repository = service(CalendarRepository)) {
    super({holidays: [], posts: {months: new Set(), items: []}})
  }

  /** The holidays of all years. */
  loadHolidays() {
    return this.load('holidays', () => this.repository.loadHolidays())
  }

  createHoliday(holiday: HolidayCreateInput) {
    return this.change(() => this.repository.createHoliday(holiday), 'holidays')
  }

  updateHoliday(holiday: HolidayUpdateInput) {
    return this.change(() => this.repository.updateHoliday(holiday), 'holidays')
  }

  deleteHoliday(id: string) {
    return this.remove(() => this.repository.deleteHoliday(id), 'holidays')
  }

  /** Adds the posts of the months around a day, its own first; nothing when they are here or on their way. */
  async loadPostsAround(day: string): Promise<void> {
    const {posts, loads} = this.state
    const month = monthOf(day)
    const isLoading = [loads.posts, loads['posts.more']].some(load => load?.status === 'loading')
    if (posts.months.has(month) || (isLoading && this.#asked.includes(month))) return
    await this.#askAround(day, () => this.state.posts.months)
  }

  /** Loads the posts of the months around a day again. Those of other months are dropped. */
  refreshPostsAround(day: string): Promise<void> {
    return this.#askAround(day, () => [])
  }

  async #askAround(day: string, known: () => Iterable<string>): Promise<void> {
    await this.load('posts', () => this.#fetchPosts([monthOf(day)], known))
    if (this.state.loads.posts?.status !== 'success') return
    await this.loadFurther('posts', () =>
      this.#fetchPosts(monthsAroundDay(day), () => this.state.posts.months),
    )
  }

  /** All posts, with those of these months loaded anew. */
  async #fetchPosts(months: readonly string[], known: () => Iterable<string>): Promise<DatedPosts> {
    this.#asked = months
    const items = await this.repository.loadCalendarPosts({
      date_from: `${months[0]}-01`,
      date_to: lastDayOf(months.at(-1)!),
    })
    const others = this.state.posts.items.filter(({due_date}) => !months.includes(monthOf(due_date)))
    return {months: new Set([...known(), ...months]), items: [...others, ...items]}
  }
}

export const monthOf = (day: string): string => day.slice(0, 7)

function monthsAroundDay(day: string): readonly string[] {
  const date = parseIsoDate(day)!
  return Array.from({length: 2 * monthsAround + 1}, (_, index) => {
    const first = new Date(date.getFullYear(), date.getMonth() + index - monthsAround, 1, 12)
    return monthOf(formatIsoDate(first))
  })
}

function lastDayOf(month: string): string {
  const first = parseIsoDate(`${month}-01`)!
  return formatIsoDate(new Date(first.getFullYear(), first.getMonth() + 1, 0, 12))
}
