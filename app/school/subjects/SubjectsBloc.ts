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
import {addToShown} from '#/session/addToShown'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

export type SubjectBookItem = SubjectBookFields

interface SubjectsState {
  readonly subjects: readonly SubjectItem[]
  /** Those of one subject. */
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

  createSubject(subject: SubjectCreateInput) {
    const {name, grade_id, academic_year_id} = subject
    const list = () => this.repository.loadSubjects({grade_id, academic_year_id})
    const add = () => this.repository.createSubject(subject)
    // What is shown may be of another grade or year, and one of the same name there would pass for it.
    return this.change(() => addToShown(undefined, list, add, one => one.name === name), 'subjects')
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
    const list = () => this.repository.loadSubjectBooks(book.subject_id)
    const add = () => this.repository.createSubjectBook(book)
    return this.change(
      () => addToShown(this.shown('books'), list, add, ({title}) => title === book.title),
      'books',
    )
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
