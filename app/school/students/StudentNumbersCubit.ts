import {StudentsRepository} from '#/school/students/StudentsRepository'
import {permissionAllowed} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'
import {sideBySide} from '#/state/sideBySide'

/** The numbers by user id: for lists whose records only have their students' names. */
interface StudentNumbersState {
  readonly numbers: ReadonlyMap<string, string | null>
}

/** No more students have the same name. */
const enough = 50

export class StudentNumbersCubit extends StateHolder<StudentNumbersState> {
  readonly #asked = new Set<string>()

  constructor(private readonly students = service(StudentsRepository)) {
    super({numbers: new Map()})
  }

  /** Finds the numbers of all students with one of these names. A page can do without them. */
  async lookUp(names: readonly string[]): Promise<void> {
    if (!permissionAllowed(service(SessionCubit).state, 'STUDENT_VIEW')) return
    const missing = names.filter(name => !this.#asked.has(name))
    for (const name of missing) this.#asked.add(name)
    await sideBySide(missing, async name => {
      const {items} = await this.students.listStudents({search: name}, 0, enough)
      const found = items.map(({user_id, student_number}) => [user_id, student_number] as const)
      this.emit({numbers: new Map([...this.state.numbers, ...found])})
    }).catch(() => {
      for (const name of missing) this.#asked.delete(name)
    })
  }
}
