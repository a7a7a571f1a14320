import type {StudentEnrollmentInfo} from '#/features/enrollments/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {fullNameOf} from '#/session/fullNameOf'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** One student with all that nothing is paid for yet. */
export interface UnbilledStudent {
  readonly id: string
  readonly name: string
  readonly enrollments: readonly StudentEnrollmentInfo[]
}

/** The enrollments of a year without a fee. */
export class UnbilledEnrollmentsCubit extends LoadingHolder<{readonly students: readonly UnbilledStudent[]}> {
  #yearId: string | undefined

  constructor(private readonly repository = service(StudentsRepository)) {
    super({students: []})
  }

  loadStudents(yearId: string | undefined) {
    this.#yearId = yearId
    return this.load(
      'students',
      async () => byStudent(await this.repository.listUnbilledEnrollments(yearId)),
      yearId,
    )
  }

  /** Looks what one student still lacks: at the beginning of a year the list is as long as the school is large. */
  async refreshStudent(id: string): Promise<void> {
    const yearId = this.#yearId
    try {
      const [student] = byStudent(await this.repository.listUnbilledEnrollments(yearId, id))
      if (yearId !== this.#yearId) return
      this.emit({students: this.state.students.flatMap(one => (one.id === id ? (student ?? []) : one))})
    } catch {
      await this.reload('students')
    }
  }
}

function byStudent(enrollments: readonly StudentEnrollmentInfo[]): readonly UnbilledStudent[] {
  const students = new Map<string, UnbilledStudent>()
  for (const enrollment of enrollments) {
    const {student} = enrollment
    const before = students.get(student.id)?.enrollments ?? []
    students.set(student.id, {
      id: student.id,
      name: fullNameOf(student),
      enrollments: [...before, enrollment],
    })
  }
  return [...students.values()]
}
