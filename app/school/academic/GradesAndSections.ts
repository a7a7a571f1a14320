import {untilReleased} from '#/platform/press/press'
import {AcademicRepository} from '#/school/academic/AcademicRepository'
import type {GradeOption, SectionOption} from '#/school/academic/records'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {LogoutHooks} from '#/session/LogoutHooks'
import {service} from '#/shell/service'
import {LoadableValueHolder} from '#/state/LoadableValueHolder'

/** A list that stays while it is loaded again. */
export class KnownList<Item> extends LoadableValueHolder<readonly Item[]> {
  #viewers = 0
  #isOnItsWay = false

  constructor(private readonly request: () => Promise<readonly Item[]>) {
    super()
  }

  protected async load() {
    this.#isOnItsWay = true
    try {
      // A list does not change under a finger.
      return await this.request().finally(untilReleased)
    } finally {
      this.#isOnItsWay = false
    }
  }

  /**
   * Call it when a view begins to show the list: it is loaded again if it may have changed. Returns how to stop.
   * Somebody who closes a sheet on a slow line and opens it again does not wait from the beginning.
   */
  show(): () => void {
    this.#viewers++
    if (!this.#isOnItsWay) void this.reload()
    return () => {
      this.#viewers--
    }
  }

  /** The list is out of date, and so is an answer on its way. It is loaded again for views that show it. */
  renew(): void {
    this.#isOnItsWay = false
    setTimeout(() => this.#viewers > 0 && void this.reload())
  }

  override forget(): void {
    super.forget()
    this.renew()
  }
}

/** Changes after which there are other grades or sections. */
const changesThem = /^(Grade|Section|AcademicYear)/
/** Changes after which sections may have other numbers of students: until these are known, the old ones will do. */
const changesNumbers = /^(StudentEnroll|Student(Delete|ImportApprove|UpdateRequestReview)$|SchoolUserDelete)/

/**
 * The school's grades and sections, which change a few times a year: kept while somebody is signed in, so that nobody
 * waits for them twice. `useGrades` and `useSections` show them, and load them again unseen.
 */
export class GradesAndSections {
  readonly grades = new KnownList<GradeOption>(() => this.repository.loadGrades())
  readonly #sections = new Map<string | undefined, KnownList<SectionOption>>()

  constructor(
    private readonly repository = service(AcademicRepository),
    api = service(GraphQLApiEndpoint),
  ) {
    service(LogoutHooks).add(() => this.forget())
    api.changes.listen(name => {
      if (changesThem.test(name)) this.forget()
      else if (changesNumbers.test(name)) for (const known of this.#all()) known.renew()
    })
  }

  /** The sections of one year, or of all. */
  sectionsOf(yearId: string | undefined): KnownList<SectionOption> {
    const known =
      this.#sections.get(yearId) ??
      new KnownList(() => this.repository.loadSections({academic_year_id: yearId}))
    this.#sections.set(yearId, known)
    return known
  }

  forget(): void {
    for (const known of this.#all()) known.forget()
  }

  #all() {
    return [this.grades, ...this.#sections.values()]
  }
}
