import {
  type TeacherAssignmentItem,
  TeacherAssignmentsRepository,
} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import {AppException} from '#/session/AppException'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface TeacherAssignmentsState {
  readonly assignments: ListPage<TeacherAssignmentItem>
  /** All of one teacher. */
  readonly ofTeacher: readonly TeacherAssignmentItem[]
}

interface SubjectChange {
  readonly teacher_user_id: string
  readonly section_id: string
  readonly academic_year_id: string
  readonly added?: readonly string[]
  readonly removed?: readonly string[]
}

/** The teachers' classes and subjects, as one page shows and changes them. */
export class TeacherAssignmentsBloc extends LoadingHolder<TeacherAssignmentsState> {
  #lastChange: Promise<unknown> = Promise.resolve()

  constructor(private readonly repository = service(TeacherAssignmentsRepository)) {
    super({assignments: noPages, ofTeacher: []})
  }

  /** Of one year: earlier classes are not taught any more. */
  loadTeacherAssignments(academic_year_id: string | undefined) {
    const load = (offset: number, limit?: number) =>
      this.repository.listAssignments({academic_year_id}, offset, limit)
    return this.loadPages('assignments', load, academic_year_id)
  }

  loadAssignmentsOf(teacher_user_id: string, academic_year_id: string | undefined) {
    const filter = {teacher_user_id, academic_year_id}
    return this.load('ofTeacher', () => this.repository.listAllAssignments(filter), JSON.stringify(filter))
  }

  /** Who else teaches the same subject in the same section. */
  async listColleagues({teacher_user_id, section_id, subject_id, academic_year_id}: TeacherAssignmentItem) {
    const all = await this.repository.listAllAssignments({section_id, subject_id, academic_year_id})
    return all.filter(other => other.teacher_user_id !== teacher_user_id)
  }

  /**
   * Changes a teacher's subjects in a section. The server takes whole sets only: so one change waits for the other, and
   * each builds on the server's latest set.
   */
  assignTeacherToSubject(change: SubjectChange) {
    const before = this.#lastChange.catch(() => {})
    const outcome = this.change(
      async () => {
        await before
        await this.#setSubjects(change)
      },
      'assignments',
      'ofTeacher',
    )
    this.#lastChange = outcome
    return outcome
  }

  async #setSubjects({added = [], removed = [], ...place}: SubjectChange): Promise<void> {
    const stored = async () => {
      const all = await this.repository.listAllAssignments(place)
      return all.map(({subject_id}) => subject_id)
    }
    const kept = (await stored()).filter(id => !removed.includes(id))
    const wanted = new Set([...kept, ...added])
    await this.repository.setSubjects({...place, subject_ids: [...wanted]})
    const now = new Set(await stored())
    if (now.size !== wanted.size || [...wanted].some(id => !now.has(id))) {
      throw new AppException(translate('teacherAssign.notSaved'))
    }
  }
}
