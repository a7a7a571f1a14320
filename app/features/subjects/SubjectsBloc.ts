import type {SubjectListInputFilter} from '#/features/subjects/operations.generated'
import type {SubjectItem} from '#/features/subjects/SubjectItem'
import {SubjectsRepository} from '#/features/subjects/SubjectsRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface Subjects {
  readonly subjects: readonly SubjectItem[]
}

/** The subjects of a grade, a year or a student. */
export class SubjectsBloc extends LoadingHolder<Subjects> {
  constructor(private readonly repository = service(SubjectsRepository)) {
    super({subjects: []})
  }

  loadSubjects(filter: SubjectListInputFilter) {
    return this.load('subjects', () => this.repository.loadSubjects(filter), JSON.stringify(filter))
  }
}
