import type {StudentEnrollmentInfo} from '#/features/enrollments/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {fullNameOf} from '#/session/fullNameOf'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

/** One student with all enrollments that have no fee yet. */
export interface UnbilledStudent {
  readonly id: string
  readonly name: string
  readonly enrollments: readonly StudentEnrollmentInfo[]
}

interface UnbilledEnrollmentsState {
  readonly enrollments: ListPage<StudentEnrollmentInfo>
}

/** The enrollments of a year without a fee. */
export class UnbilledEnrollmentsCubit extends LoadingHolder<UnbilledEnrollmentsState> {
  #yearId: string | undefined

  constructor(private readonly repository = service(StudentsRepository)) {
    super({enrollments: noPages})
  }

  loadEnrollments(academic_year_id: string | undefined) {
    this.#yearId = academic_year_id
    return this.loadPages(
      'enrollments',
      (...page) => this.repository.listUnbilledEnrollments({academic_year_id}, ...page),
      academic_year_id,
    )
  }

  /** Loads one student again, and not the list, which may be as long as the school is large. */
  async refreshStudent(student_user_id: string): Promise<void> {
    const academic_year_id = this.#yearId
    try {
      const {items} = await this.repository.listUnbilledEnrollments({academic_year_id, student_user_id})
      if (academic_year_id !== this.#yearId) return
      const {enrollments} = this.state
      const left = enrollments.items.filter(
        ({id, student}) => student.id !== student_user_id || items.some(item => item.id === id),
      )
      const total = enrollments.total - enrollments.items.length + left.length
      this.emit({enrollments: {items: left, total}})
    } catch {
      await this.reload('enrollments')
    }
  }
}

export function byStudent(enrollments: readonly StudentEnrollmentInfo[]): readonly UnbilledStudent[] {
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
