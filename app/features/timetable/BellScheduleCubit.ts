import type {DayOfWeek} from '#/api/types.generated'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {
  type BellDayOverride,
  type BellPeriod,
  type BellSchedule,
  bellScheduleIsEmpty,
  durationMinutes,
  mostPeriods,
  type PeriodProblem,
  parseBellSchedule,
  parseHourMinute,
  renumberPeriods,
  suggestNextPeriod,
  validatePeriods,
} from '#/school/timetable/bellSchedule'
import {TimetableRepository} from '#/school/timetable/TimetableRepository'
import {SessionCubit} from '#/session/SessionCubit'
import {SessionScopeLoader} from '#/session/SessionScopeLoader'
import {service} from '#/shell/service'
import {equalValues} from '#/state/equalValues'
import {LoadingHolder} from '#/state/LoadingHolder'
import {sideBySide} from '#/state/sideBySide'

interface ProblemOfDay {
  /** The weekday with the problem; undefined for the periods of all days. */
  readonly day: DayOfWeek | undefined
  readonly problem: PeriodProblem
}

interface BellLists {
  readonly periods: readonly BellPeriod[]
  readonly overrides: readonly BellDayOverride[]
}

interface BellScheduleState extends BellLists {
  /** The school's schedule before the user changed it. */
  readonly before: BellLists
  /** The weekday whose own periods are being changed; undefined for those of all days. */
  readonly selectedDay: DayOfWeek | undefined
  readonly isDirty: boolean
  readonly problem: ProblemOfDay | undefined
  /** A later term has lessons already. */
  readonly hasLaterLessons: boolean
}

type AddPeriodOutcome = 'added' | 'busy' | 'full' | 'lastInvalid' | 'pastMidnight'

/** The school's bell schedule while the user changes it. During a request the periods stay as they are. */
export class BellScheduleCubit extends LoadingHolder<BellScheduleState> {
  constructor(
    private readonly repository = service(TimetableRepository),
    private readonly session = service(SessionCubit),
    private readonly scope = service(SessionScopeLoader),
  ) {
    super({...editedFrom(storedIn(session)), selectedDay: undefined, hasLaterLessons: false})
    // Somebody else may have changed the schedule.
    this.own(
      session.listen(({bellSchedule}, before) => {
        if (bellSchedule !== before.bellSchedule) this.#syncFromStored()
      }),
    )
    void scope.reloadSchoolFeatureSettings()
  }

  /** The periods of the selected day. */
  get currentPeriods(): readonly BellPeriod[] {
    return currentPeriodsOf(this.state)
  }

  addPeriod(): AddPeriodOutcome {
    const periods = this.currentPeriods
    if (this.state.saving) return 'busy'
    if (periods.length >= mostPeriods) return 'full'
    const next = suggestNextPeriod(periods)
    const last = periods.at(-1)
    if (!next) return last && durationMinutes(last) < 1 ? 'lastInvalid' : 'pastMidnight'
    this.#setCurrentPeriods([...periods, next])
    return 'added'
  }

  removePeriod(index: number): void {
    this.#setCurrentPeriods(this.currentPeriods.filter((_, place) => place !== index))
  }

  /** The period keeps its length. */
  setPeriodStart(index: number, start_time: string): void {
    const period = this.currentPeriods[index]
    if (!period) return
    const length = durationMinutes(period)
    const end = parseHourMinute(start_time)! + length
    const end_time = length > 0 && end < 24 * 60 ? formatMinutesOfDay(end) : period.end_time
    this.#changePeriod(index, {start_time, end_time})
  }

  setPeriodEnd(index: number, end_time: string): void {
    this.#changePeriod(index, {end_time})
  }

  /** Replaces the selected day's periods, and says at once when their times contradict each other. */
  replaceCurrentPeriods(periods: readonly BellPeriod[]): void {
    this.#setCurrentPeriods(periods)
    const problem = validatePeriods(this.currentPeriods)
    if (problem) this.emit({problem: {day: this.state.selectedDay, problem}})
  }

  selectDay(day: DayOfWeek | undefined): void {
    if (day === undefined || this.#hasOverride(day)) this.emit({selectedDay: day})
  }

  /** The weekday begins with the periods of all days. */
  addDayOverride(day: DayOfWeek): void {
    const {periods, overrides} = this.state
    if (this.#hasOverride(day)) this.selectDay(day)
    else this.#edit({overrides: [...overrides, {day_of_week: day, periods}], selectedDay: day})
  }

  removeDayOverride(day: DayOfWeek): void {
    const overrides = this.state.overrides.filter(({day_of_week}) => day_of_week !== day)
    this.#edit({overrides, selectedDay: undefined})
  }

  loadLaterLessons(termIds: readonly string[]) {
    const load = async () => {
      const schedules = await sideBySide(termIds, id => this.repository.suggestBellSchedule(id))
      return schedules.some(schedule => !bellScheduleIsEmpty(schedule))
    }
    return this.load('hasLaterLessons', load, termIds.join())
  }

  /** The times of the term's lessons; the user decides whether to take them over. */
  async suggest(termId: string): Promise<BellSchedule> {
    const schedule = await this.change(() => this.repository.suggestBellSchedule(termId))
    this.#syncFromStored()
    return schedule
  }

  /**
   * Saves the schedule, and moves the lessons of a term to its times where one is named; answers how many moved. With a
   * problem in the periods, nothing is sent: the answer is undefined, and the state holds the problem.
   */
  async save(applyToTermId?: string): Promise<number | undefined> {
    const problem = firstProblemOf(this.state)
    if (problem) {
      this.emit({problem, selectedDay: problem.day})
      return undefined
    }
    return this.change(async () => {
      // A colleague may have changed other days meanwhile.
      await this.scope.reloadSchoolFeatureSettings()
      const {school, updated_slot_count} = await this.repository.saveBellSchedule({
        ...changedOver(this.state, editedFrom(storedIn(this.session))),
        ...(applyToTermId && {apply_to_term_id: applyToTermId}),
      })
      this.#takeOver(school.period_schedule)
      return updated_slot_count
    })
  }

  /** Deletes the bell schedule. */
  clear(): Promise<void> {
    return this.change(async () => {
      await this.repository.saveBellSchedule({clear: true})
      this.#takeOver(null)
    })
  }

  /** The session has the schedule at once, also when this page has been left meanwhile. */
  #takeOver(bellSchedule: SessionCubit['state']['bellSchedule']): void {
    this.emit({isDirty: false})
    this.session.update({bellSchedule})
    this.#show(bellSchedule)
    void this.scope.reloadSchoolFeatureSettings()
  }

  #syncFromStored(): void {
    const {isDirty, saving} = this.state
    if (!isDirty && !saving) this.#show(storedIn(this.session))
  }

  #show(stored: BellSchedule | null): void {
    const edited = editedFrom(stored)
    const {selectedDay} = this.state
    const isStillThere = edited.overrides.some(({day_of_week}) => day_of_week === selectedDay)
    this.emit({...edited, selectedDay: isStillThere ? selectedDay : undefined})
  }

  #hasOverride(day: DayOfWeek): boolean {
    return this.state.overrides.some(({day_of_week}) => day_of_week === day)
  }

  #changePeriod(index: number, times: Partial<BellPeriod>): void {
    this.#setCurrentPeriods(
      this.currentPeriods.map((period, place) => (place === index ? {...period, ...times} : period)),
    )
  }

  #setCurrentPeriods(list: readonly BellPeriod[]): void {
    const {selectedDay, overrides} = this.state
    const periods = renumberPeriods(list)
    const ofDay = overrides.map(day => (day.day_of_week === selectedDay ? {...day, periods} : day))
    this.#edit(selectedDay === undefined ? {periods} : {overrides: ofDay})
  }

  #edit(change: Partial<BellScheduleState>): void {
    if (!this.state.saving) this.emit({...change, isDirty: true, problem: undefined})
  }
}

const storedIn = ({state}: SessionCubit): BellSchedule | null => state.bellSchedule

export const currentPeriodsOf = ({
  periods,
  overrides,
  selectedDay,
}: BellScheduleState): readonly BellPeriod[] =>
  overrides.find(({day_of_week}) => day_of_week === selectedDay)?.periods ?? periods

/** The stored periods are shown with their faults, so that saving does not lose them. */
function editedFrom(stored: BellSchedule | null): Omit<BellScheduleState, 'selectedDay' | 'hasLaterLessons'> {
  const {periods, day_overrides} = parseBellSchedule(stored, {isChecked: false})
  // Of a weekday that is there twice, the first one counts.
  const overrides = day_overrides.filter(
    ({day_of_week}, index) => day_overrides.findIndex(day => day.day_of_week === day_of_week) === index,
  )
  const isNone = bellScheduleIsEmpty({periods, day_overrides}) && overrides.length === 0
  const problem = isNone ? undefined : firstProblemOf({periods, overrides})
  return {periods, overrides, before: {periods, overrides}, isDirty: false, problem}
}

/** The user's changed lists, and the others as the school has them now. */
function changedOver(
  {periods, overrides, before}: BellScheduleState,
  now: BellLists,
): Pick<BellSchedule, 'periods' | 'day_overrides'> {
  const pick = <List>(edited: List, opened: List, present: List) =>
    equalValues(edited, opened) ? present : edited
  const ofDay = (day: DayOfWeek, lists: BellLists) =>
    lists.overrides.find(({day_of_week}) => day_of_week === day)
  const days = new Set([...overrides, ...now.overrides].map(({day_of_week}) => day_of_week))
  return {
    periods: pick(periods, before.periods, now.periods),
    day_overrides: [...days].flatMap(
      day => pick(ofDay(day, {periods, overrides}), ofDay(day, before), ofDay(day, now)) ?? [],
    ),
  }
}

function firstProblemOf({periods, overrides}: BellLists): ProblemOfDay | undefined {
  const days = [
    {day: undefined, periods},
    ...overrides.map(({day_of_week: day, periods}) => ({day, periods})),
  ]
  for (const {day, periods} of days) {
    const problem = validatePeriods(periods)
    if (problem) return {day, problem}
  }
  return undefined
}
