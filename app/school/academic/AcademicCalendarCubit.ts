import {AcademicRepository} from '#/school/academic/AcademicRepository'
import type {AcademicYearInfo, TermInfo} from '#/school/academic/records'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

interface AcademicCalendarState {
  readonly years: readonly AcademicYearInfo[]
  /** By the year's id; under undefined the terms of all years. */
  readonly termsByYear: ReadonlyMap<string | undefined, readonly TermInfo[]>
  /** Why the last load failed, until the next one. */
  readonly error: unknown
}

const empty: AcademicCalendarState = {years: [], termsByYear: new Map(), error: undefined}

/** The school's years and their terms, loaded once for the whole program. */
export class AcademicCalendarCubit extends StateHolder<AcademicCalendarState> {
  /** Loads that are under way: a second call for the same list waits for the first one's answer. */
  readonly #running = new Map<string, Promise<void>>()

  constructor(
    private readonly repository = service(AcademicRepository),
    session = service(SessionCubit),
  ) {
    super(empty)
    service(LogoutHooks).add(() => this.reset())
    // Somebody else has taken the school into its next year or term.
    session.listen((now, before) => {
      const [year, earlier] = [now.currentAcademicYearId, before.currentAcademicYearId]
      const isNext = year !== earlier || now.currentTermId !== before.currentTermId
      if (year && earlier && isNext) this.renew()
    })
  }

  /** Never rejects: the state holds the failure, and the next call tries again. */
  async ensureYearsLoaded(): Promise<void> {
    if (this.state.years.length > 0) return
    await this.#once(
      'years',
      () => this.repository.loadAcademicYears(),
      years => ({years}),
    )
  }

  /** Never rejects, like the years. */
  async ensureTermsLoaded(yearId?: string): Promise<void> {
    if (this.state.termsByYear.has(yearId)) return
    await this.#once(
      `terms ${yearId}`,
      () => this.repository.loadTermsForYear(yearId),
      terms => ({termsByYear: new Map(this.state.termsByYear).set(yearId, terms)}),
    )
  }

  termsForYear(yearId?: string): readonly TermInfo[] {
    return this.state.termsByYear.get(yearId) ?? []
  }

  /** The years or terms have changed: they are loaded again for views that show them. */
  renew(): void {
    const areShown = this.state.years.length > 0 || this.#running.has('years')
    this.reset()
    if (areShown) void this.ensureYearsLoaded()
  }

  /** The program goes to another school: these lists, and answers on their way, are dropped. */
  reset(): void {
    this.#running.clear()
    this.emit(empty)
  }

  #once<Value>(
    what: string,
    request: () => Promise<Value>,
    show: (value: Value) => Partial<AcademicCalendarState>,
  ): Promise<void> {
    const running = this.#running.get(what)
    if (running) return running
    const end = (outcome: () => Partial<AcademicCalendarState>) => {
      if (this.#running.get(what) !== started) return
      this.#running.delete(what)
      this.emit(outcome())
    }
    this.emit({error: undefined})
    const started = request().then(
      value => end(() => show(value)),
      error => {
        end(() => ({error}))
        this.fail(error)
      },
    )
    this.#running.set(what, started)
    return started
  }
}
