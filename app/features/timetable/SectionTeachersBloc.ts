import {
  type TeacherAssignmentItem,
  TeacherAssignmentsRepository,
} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import type {SchoolUserRecord} from '#/school/users/records'
import {UsersRepository} from '#/school/users/UsersRepository'
import {fetchAllPages} from '#/session/fetchAllPages'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface SectionTeachersState {
  /** All teachers of the school. */
  readonly teachers: readonly SchoolUserRecord[]
  /** The section's subjects with their teachers. */
  readonly assignments: readonly TeacherAssignmentItem[]
}

/** The teachers who can give a section's lessons. */
export class SectionTeachersBloc extends LoadingHolder<SectionTeachersState> {
  constructor(
    private readonly users = service(UsersRepository),
    private readonly assignments = service(TeacherAssignmentsRepository),
  ) {
    super({teachers: [], assignments: []})
  }

  loadTeachers() {
    const roles = ['TEACHER'] as const
    return this.load('teachers', () =>
      fetchAllPages(({offset, limit}) => this.users.listSchoolUsers({roles}, offset, limit)),
    )
  }

  loadAssignments(section_id: string, academic_year_id: string | undefined) {
    const filter = {section_id, academic_year_id}
    return this.load('assignments', () => this.assignments.listAllAssignments(filter), section_id)
  }
}
