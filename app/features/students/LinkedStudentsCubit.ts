import type {ParentStudentAssignInput} from '#/school/students/operations.generated'
import type {ParentLink, StudentSummary} from '#/school/students/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {ApiException} from '#/session/AppException'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** A student, with the relationship of the parent whose page it is. */
export interface LinkedStudentInfo {
  readonly id: string
  readonly student: StudentSummary
  readonly link: ParentLink
}

interface LinkedStudentsState {
  readonly linkedStudents: readonly LinkedStudentInfo[]
  /** All parents of the student who is being linked. */
  readonly parentLinks: readonly ParentLink[]
}

/** The students of one parent. */
export class LinkedStudentsCubit extends LoadingHolder<LinkedStudentsState> {
  constructor(private readonly repository = service(StudentsRepository)) {
    super({linkedStudents: [], parentLinks: []})
  }

  loadLinkedStudents(parentUserId: string) {
    const load = async () => {
      const links = await this.repository.listParentLinksOfParent(parentUserId)
      const entries = await Promise.all(links.map(link => this.#entryOf(link)))
      return entries.filter(entry => entry !== undefined)
    }
    return this.load('linkedStudents', load, parentUserId)
  }

  /** Undefined for a student whom the user may not see. */
  async #entryOf(link: ParentLink): Promise<LinkedStudentInfo | undefined> {
    try {
      const student = await this.repository.getStudentProfileByUser(link.student_user_id)
      return student ? {id: link.id, student, link} : undefined
    } catch (error) {
      if (error instanceof ApiException && (error.isNotFound || error.code === 'FORBIDDEN')) return undefined
      throw error
    }
  }

  loadStudentParentLinks(studentUserId: string) {
    return this.load('parentLinks', () => this.repository.listParentLinks(studentUserId), studentUserId)
  }

  assignParent(link: ParentStudentAssignInput) {
    return this.change(() => this.repository.assignParent(link), 'linkedStudents')
  }

  removeParentLink(id: string) {
    return this.remove(() => this.repository.removeParentLink(id), 'linkedStudents')
  }
}
