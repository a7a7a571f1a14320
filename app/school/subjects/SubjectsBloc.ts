import {DescriptiveScaleRepository} from '#/school/scales/DescriptiveScaleRepository'
import type {DescriptiveScaleTemplateItem} from '#/school/scales/records'
import type {SubjectBookFields} from '#/school/subjects/fragments.generated'
import type {
  SubjectBookCreateInput,
  SubjectBookUpdateInput,
  SubjectCreateInput,
  SubjectListInputFilter,
  SubjectUpdateInput,
} from '#/school/subjects/operations.generated'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {SubjectsRepository} from '#/school/subjects/SubjectsRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

export type SubjectBookItem = SubjectBookFields

interface SubjectsState {
  readonly subjects: readonly SubjectItem[]
  /** The books of the subject whose page is open. */
  readonly books: readonly SubjectBookItem[]
  /** The scales by which a subject can be marked in words. */
  readonly scales: readonly DescriptiveScaleTemplateItem[]
}

/** The subjects of a grade, a year or a student and what belongs to them, as one page shows and changes them. */
export class SubjectsBloc extends LoadingHolder<SubjectsState> {
  constructor(
    private readonly repository = service(SubjectsRepository),
    private readonly scales = service(DescriptiveScaleRepository),
  ) {
    super({subjects: [], books: [], scales: []})
  }

  loadSubjects(filter: SubjectListInputFilter) {
    return this.load('subjects', () => this.repository.loadSubjects(filter), JSON.stringify(filter))
  }

  listSubjects(filter: SubjectListInputFilter) {
    return this.repository.loadSubjects(filter)
  }

  createSubject(subject: SubjectCreateInput) {
    return this.change(() => this.repository.createSubject(subject), 'subjects')
  }

  updateSubject(subject: SubjectUpdateInput) {
    return this.change(() => this.repository.updateSubject(subject), 'subjects')
  }

  deleteSubject(id: string) {
    return this.remove(() => this.repository.deleteSubject(id), 'subjects')
  }

  loadSubjectBooks(subjectId: string) {
    return this.load('books', () => this.repository.loadSubjectBooks(subjectId), subjectId)
  }

  createSubjectBook(book: SubjectBookCreateInput) {
    return this.change(() => this.repository.createSubjectBook(book), 'books')
  }

  updateSubjectBook(book: SubjectBookUpdateInput) {
    return this.change(() => this.repository.updateSubjectBook(book), 'books')
  }

  deleteSubjectBook(id: string) {
    return this.remove(() => this.repository.deleteSubjectBook(id), 'books')
  }

  loadScales() {
    return this.load('scales', () => this.scales.fetchTemplates())
  }
}
