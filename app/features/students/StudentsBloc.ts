import type {StudentListInputFilter} from '#/features/students/operations.generated'
import type {EmergencyContactRecord, ParentLink, StudentSummary} from '#/features/students/records'
import {StudentsRepository} from '#/features/students/StudentsRepository'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface Students {
  readonly students: ListPage<StudentSummary>
  /** The one whose profile is open. */
  readonly currentStudent: StudentSummary | undefined
  readonly parentLinks: readonly ParentLink[]
  readonly emergencyContacts: readonly EmergencyContactRecord[]
}

/** The students of a list, or one student with parents and emergency contacts, as one page shows and changes them. */
export class StudentsBloc extends LoadingHolder<Students> {
  constructor(private readonly repository = service(StudentsRepository)) {
    super({students: noPages, currentStudent: undefined, parentLinks: [], emergencyContacts: []})
  }

  /** While only the search changes, those found before stay until the answer is there. */
  loadStudents({search, ...place}: StudentListInputFilter = {}) {
    const filter = {...place, search: search?.trim() || undefined}
    return this.loadPages(
      'students',
      offset => this.repository.listStudents(filter, offset),
      JSON.stringify(place),
    )
  }
}
