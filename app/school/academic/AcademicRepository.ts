import * as operations from '#/school/academic/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** The school's years, terms, grades and sections on the server. */
export class AcademicRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  loadAcademicYears() {
    return fetchAllPages(page => this.api.runGraphQLQuery(operations.academicYearList, {input: page}))
  }

  /** The terms of one year, or of all. */
  async loadTermsForYear(academic_year_id?: string) {
    const filter = {academic_year_id}
    const terms = await fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.termList, {input: {filter, ...page}}),
    )
    return terms.filter(term => !academic_year_id || term.academic_year_id === academic_year_id)
  }

  setCurrentTerm(id: string) {
    return this.api.runGraphQLMutation(operations.adminTermSetCurrent, {id})
  }

  deleteTerm(id: string) {
    return this.api.runGraphQLMutation(operations.adminTermDelete, {id})
  }

  loadRolloverPreview(academic_year_id: string) {
    return this.api.runGraphQLQuery(operations.academicYearRolloverPreview, {academic_year_id})
  }

  rolloverAcademicYear(input: operations.AcademicYearRolloverInput) {
    return this.api.runGraphQLMutation(operations.academicYearRollover, {input})
  }

  loadGrades() {
    return fetchAllPages(page => this.api.runGraphQLQuery(operations.gradeList, {input: page}))
  }

  createGrade(input: operations.GradeCreateInput) {
    return this.api.runGraphQLMutation(operations.gradeCreate, {input})
  }

  updateGrade(input: operations.GradeUpdateInput) {
    return this.api.runGraphQLMutation(operations.gradeUpdate, {input})
  }

  loadGradeDeletePreview(id: string) {
    return this.api.runGraphQLQuery(operations.gradeDeletePreview, {id})
  }

  deleteGrade(id: string) {
    return this.api.runGraphQLMutation(operations.gradeDelete, {id})
  }

  /** The sections of a year, of a grade, or all. */
  loadSections(filter: operations.SectionListInputFilter = {}) {
    return fetchAllPages(page => this.api.runGraphQLQuery(operations.sectionList, {input: {filter, ...page}}))
  }

  createSection(input: operations.SectionCreateInput) {
    return this.api.runGraphQLMutation(operations.sectionCreate, {input})
  }

  /** A capacity of null lifts the limit; without one it stays as it is. */
  updateSection(input: operations.SectionUpdateInput) {
    return this.api.runGraphQLMutation(operations.sectionUpdate, {input})
  }

  loadSectionDeletePreview(id: string) {
    return this.api.runGraphQLQuery(operations.sectionDeletePreview, {id})
  }

  /** The section's students move to `moveToSectionId` first. */
  deleteSection(id: string, moveToSectionId?: string) {
    return this.api.runGraphQLMutation(operations.sectionDelete, {id, moveToSectionId})
  }
}
