import {changedList} from '#/components/changedList'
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

const fileIdsOf = ({attachments}: SubjectBookItem) => attachments.map(({file_id}) => file_id)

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

  /** `opened` is the book as it was when its user began to change it. */
  updateSubjectBook(book: SubjectBookUpdateInput, opened: SubjectBookItem) {
    const update = async () => {
      const own = book.attachment_file_ids
      const now = own && (await this.fetchAgain('books')).find(({id}) => id === book.id)
      const files = now && {attachment_file_ids: changedList(fileIdsOf(opened), own, fileIdsOf(now))}
      return this.repository.updateSubjectBook({...book, ...files})
    }
    return this.change(update, 'books')
  }

  deleteSubjectBook(id: string) {
    return this.remove(() => this.repository.deleteSubjectBook(id), 'books')
  }

  loadScales() {
    return this.load('scales', () => this.scales.fetchTemplates())
  }
}
