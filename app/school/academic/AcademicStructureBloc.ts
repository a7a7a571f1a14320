import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {AcademicRepository} from '#/school/academic/AcademicRepository'
import type {
  AcademicYearRolloverInput,
  GradeCreateInput,
  GradeUpdateInput,
  SectionCreateInput,
  SectionListInputFilter,
  SectionUpdateInput,
} from '#/school/academic/operations.generated'
import type {
  AcademicYearInfo,
  GradeOption,
  RolloverPreview,
  SectionOption,
  TermInfo,
} from '#/school/academic/records'
import {mayHaveArrived} from '#/session/AppException'
import {SessionScopeLoader} from '#/session/SessionScopeLoader'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'
import {renumbered} from '#/state/renumbered'

interface AcademicStructureState {
  readonly years: readonly AcademicYearInfo[]
  readonly terms: readonly TermInfo[]
  readonly grades: readonly GradeOption[]
  readonly sections: readonly SectionOption[]
  readonly rolloverPreview: RolloverPreview | undefined
}

/** The school's years, terms, grades and sections, as one page shows and changes them. */
export class AcademicStructureBloc extends LoadingHolder<AcademicStructureState> {
  constructor(private readonly repository = service(AcademicRepository)) {
    super({years: [], terms: [], grades: [], sections: [], rolloverPreview: undefined})
  }

  loadAcademicYears() {
    return this.load('years', () => this.repository.loadAcademicYears())
  }

  loadTerms() {
    return this.load('terms', () => this.repository.loadTermsForYear())
  }

  setCurrentTerm(id: string) {
    return this.change(() => this.#renewing(() => this.repository.setCurrentTerm(id)), 'terms')
  }

  deleteTerm(id: string) {
    return this.remove(() => this.#renewing(() => this.repository.deleteTerm(id)), 'terms')
  }

  loadRolloverPreview(yearId: string) {
    return this.load('rolloverPreview', () => this.repository.loadRolloverPreview(yearId), yearId)
  }

  /** Answers with the year in which the school is already, where a colleague or an earlier try was quicker. */
  rolloverAcademicYear(newYear: AcademicYearRolloverInput): Promise<AcademicYearInfo | undefined> {
    const rollOver = async () => {
      try {
        await this.repository.rolloverAcademicYear(newYear)
        return undefined
      } catch (error) {
        const years = await this.repository.loadAcademicYears().catch(() => [])
        const current = years.find(({is_current}) => is_current)
        if (!current || current.id === newYear.current_academic_year_id) throw error
        return current
      }
    }
    return this.change(() => this.#renewing(rollOver), 'years')
  }

  /** Runs a change of the school's years, and has the rest of the program load them again, also after a lost answer. */
  async #renewing<Result>(action: () => Promise<Result>): Promise<Result> {
    const forgetOld = () => {
      service(AcademicCalendarCubit).renew()
      void service(SessionScopeLoader).reloadAcademicContext()
    }
    try {
      const result = await action()
      forgetOld()
      return result
    } catch (error) {
      if (mayHaveArrived(error)) forgetOld()
      throw error
    }
  }

  loadGrades() {
    return this.load('grades', () => this.repository.loadGrades())
  }

  listGrades() {
    return this.repository.loadGrades()
  }

  /** The new grade comes after all others. */
  createGrade(grade: Omit<GradeCreateInput, 'order'>) {
    return this.change(async () => {
      const others = (await this.latest('grades')) ?? (await this.listGrades())
      const order = Math.max(0, ...others.map(other => other.order)) + 1
      return this.repository.createGrade({...grade, order})
    }, 'grades')
  }

  updateGrade(grade: GradeUpdateInput) {
    return this.change(() => this.repository.updateGrade(grade), 'grades')
  }

  deleteGrade(id: string) {
    return this.remove(() => this.repository.deleteGrade(id), 'grades')
  }

  reorderGrades(from: number, to: number) {
    const {changed, renumber} = renumbered(this.state.grades, from, to)
    return this.showAndSave('grades', renumber, async () => {
      for (const {id, order} of changed) await this.repository.updateGrade({id, order})
    })
  }

  /** The sections of one year, or of all. */
  loadSections(yearId?: string) {
    return this.load('sections', () => this.repository.loadSections({academic_year_id: yearId}), yearId)
  }

  /** The sections among which a new one would stand. */
  listSections(filter: SectionListInputFilter) {
    return this.repository.loadSections(filter)
  }

  createSection(section: SectionCreateInput) {
    return this.change(() => this.repository.createSection(section), 'sections')
  }

  updateSection(section: SectionUpdateInput) {
    return this.change(() => this.repository.updateSection(section), 'sections')
  }

  /** The section's students move to `moveToSectionId` first. */
  deleteSection(id: string, moveToSectionId?: string) {
    return this.remove(() => this.repository.deleteSection(id, moveToSectionId), 'sections')
  }

  /** Places are counted in `beside`: the sections of a grade in one year. */
  reorderSections(beside: readonly SectionOption[], from: number, to: number) {
    const {changed, renumber} = renumbered(beside, from, to)
    return this.showAndSave('sections', renumber, async () => {
      for (const {id, order} of changed) await this.repository.updateSection({id, order})
    })
  }
}
