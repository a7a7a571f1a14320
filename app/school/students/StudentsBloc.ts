import {AcademicRepository} from '#/school/academic/AcademicRepository'
import type {
  EmergencyContactCreateInput,
  EmergencyContactUpdateInput,
  ParentStudentAssignInput,
  ParentStudentLinkInput,
  ParentStudentUpdateInput,
  StudentEnroll,
  StudentEnrollInput,
  StudentListInputFilter,
  StudentUpdateInput,
} from '#/school/students/operations.generated'
import type {EmergencyContactRecord, ParentLink, StudentSummary} from '#/school/students/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import type {SchoolUserUpdateInput} from '#/school/users/operations.generated'
import {UsersRepository} from '#/school/users/UsersRepository'
import {addToShown} from '#/session/addToShown'
import {changeOrLook, isMissing, makeOrFind} from '#/session/changeOrLook'
import {normalizePhoneNumber} from '#/session/phone'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

type EnrollmentOutcome = Pick<StudentEnroll, 'student' | 'tuition_plan' | 'tuition_plans'>

interface StudentsState {
  readonly students: ListPage<StudentSummary>
  /** The one whose pages are open. */
  readonly currentStudent: StudentSummary | undefined
  readonly parentLinks: readonly ParentLink[]
  readonly emergencyContacts: readonly EmergencyContactRecord[]
}

/** Who of several students could not be moved, and what stood in the way of the first. */
interface SectionMove {
  readonly notMoved: readonly StudentSummary[]
  readonly problem: string | undefined
}

/** The students of a list, or one student with parents and emergency contacts, as one page shows and changes them. */
export class StudentsBloc extends LoadingHolder<StudentsState> {
  #lastCameAt: string | undefined

  constructor(
    private readonly repository = service(StudentsRepository),
    private readonly users = service(UsersRepository),
  ) {
    super({students: noPages, currentStudent: undefined, parentLinks: [], emergencyContacts: []})
  }

  /** While only the search changes, those found before stay until the answer is there. */
  loadStudents({search, ...place}: StudentListInputFilter = {}) {
    const filter = {...place, search: search?.trim() || undefined}
    return this.loadPages(
      'students',
      (...page) => this.repository.listStudents(filter, ...page),
      JSON.stringify(place),
    )
  }

  loadStudent(id: string) {
    return this.load('currentStudent', () => this.repository.getStudent(id), id)
  }

  /** The student whom an account belongs to; undefined for other people. */
  loadStudentProfile(userId: string) {
    const load = async () => (await this.repository.getStudentProfileByUser(userId)) ?? undefined
    return this.load('currentStudent', load, userId)
  }

  /** Before a child is enrolled: by whoever came last, one can tell afterwards who is new. */
  async lookWhoCameLast(): Promise<void> {
    this.#lastCameAt = await this.#newestOf({}).then(
      ([last]) => last?.created_at ?? '',
      () => undefined,
    )
  }

  #newestOf = async (filter: StudentListInputFilter) =>
    (await this.repository.listStudents(filter, 0, 5)).items

  /** Children of this name who are new since the form was opened. */
  async #enrolledOf({first_name, last_name}: StudentEnrollInput): Promise<readonly StudentSummary[]> {
    const before = this.#lastCameAt
    if (before === undefined) return []
    const found = await this.#newestOf({search: `${first_name} ${last_name}`})
    return found.filter(
      ({user, created_at}) =>
        created_at > before && user.first_name === first_name && user.last_name === last_name,
    )
  }

  /**
   * Answers with the student, and with the reason when all went well but for the place on the bus trip. Where the
   * connection breaks a browser sends the request once more by itself: then the school has a `surplus` one.
   */
  enrollStudent(input: StudentEnrollInput, joinTrip?: (studentUserId: string) => Promise<unknown>) {
    return this.change(async () => {
      const find = async () => {
        // The answer was lost, and a second try would enroll the child twice.
        const [student] = await this.#enrolledOf(input)
        return student && {student, tuition_plan: null, tuition_plans: []}
      }
      const {student, ...fees} = await makeOrFind<EnrollmentOutcome>(
        () => this.repository.enrollStudent(input),
        find,
      )
      const planCount = fees.tuition_plans.length || (fees.tuition_plan ? 1 : 0)
      const [tripProblem, enrolled] = await Promise.all([
        joinTrip?.(student.user_id).then(() => undefined, userFacingErrorText),
        this.#enrolledOf(input).catch(() => []),
      ])
      const surplus = enrolled.find(({user_id}) => user_id !== student.user_id)
      return {student, planCount, tripProblem, surplus}
    }, 'students')
  }

  /** The names belong to the student's account; `account` holds them where they have changed. */
  updateStudent(student: StudentUpdateInput, account?: SchoolUserUpdateInput) {
    return this.change(
      async () => {
        if (account) await this.users.updateSchoolUser(account)
        const updated = await this.repository.updateStudent(student)
        // What was typed is not gone for a moment, until the record has been loaded again.
        if (this.has('currentStudent')) this.emit({currentStudent: updated})
      },
      'students',
      'currentStudent',
    )
  }

  deleteStudent(id: string) {
    const isGone = () => isMissing(() => this.repository.getStudent(id))
    return this.change(() => changeOrLook(() => this.repository.deleteStudent(id), isGone), 'students')
  }

  /** One after another; whoever cannot be moved does not hold up the others. */
  assignStudentsToSection(students: readonly StudentSummary[], sectionId: string): Promise<SectionMove> {
    return this.change(async () => {
      const notMoved: StudentSummary[] = []
      let problem: string | undefined
      for (const student of students) {
        const reason = await this.#moveToSection(student, sectionId).catch(userFacingErrorText)
        if (reason === undefined) continue
        notMoved.push(student)
        problem ??= reason
      }
      return {notMoved, problem}
    }, 'students')
  }

  /** Answers why it cannot be done; undefined when it is. */
  async #moveToSection({user_id}: StudentSummary, section_id: string): Promise<string | undefined> {
    const enrollments = await this.repository.listEnrollments(user_id)
    const present = enrollments.find(
      ({mode, academic_year}) => mode !== 'BUS' && mode !== 'SUBJECT' && academic_year.is_current,
    )
    if (present) {
      await this.repository.updateEnrollment({id: present.id, section_id})
      return undefined
    }
    const sections = await service(AcademicRepository).loadSections()
    const grade_id = sections.find(({id}) => id === section_id)?.grade_id
    if (!grade_id) return translate('enroll.noGradeRow')
    await this.repository.createEnrollment({student_user_id: user_id, grade_id, section_id})
    return undefined
  }

  loadStudentParentLinks(studentUserId: string) {
    return this.load('parentLinks', () => this.repository.listParentLinks(studentUserId), studentUserId)
  }

  assignParent(link: ParentStudentAssignInput) {
    return this.#changeParents(() => this.repository.assignParent(link))
  }

  linkNewParent(parent: ParentStudentLinkInput) {
    const list = () => this.repository.listParentLinks(parent.student_user_id)
    const add = () => this.repository.linkNewParent(parent)
    const isIt = ({parent: {auth}}: ParentLink) => normalizePhoneNumber(auth?.phone ?? '') === parent.phone
    return this.#changeParents(() => addToShown(this.shown('parentLinks'), list, add, isIt))
  }

  /** `account` holds what has changed of the parent's names and phone. */
  updateParentLink(link: ParentStudentUpdateInput, account?: SchoolUserUpdateInput) {
    return this.#changeParents(async () => {
      if (account) await this.users.updateSchoolUser(account)
      await this.repository.updateParentLink(link)
    })
  }

  removeParentLink(id: string) {
    return this.remove(() => this.repository.removeParentLink(id), 'parentLinks', 'currentStudent')
  }

  /** The student's own record names father and mother too. */
  #changeParents<Result>(action: () => Promise<Result>) {
    return this.change(action, 'parentLinks', 'currentStudent')
  }

  /** The most important first. */
  loadEmergencyContacts(studentId: string) {
    const load = async () => {
      const contacts = await this.repository.listEmergencyContacts(studentId)
      return [...contacts].sort((one, other) => one.priority - other.priority)
    }
    return this.load('emergencyContacts', load, studentId)
  }

  /** The last to be called, until somebody else is added. */
  createEmergencyContact(contact: Omit<EmergencyContactCreateInput, 'priority'>) {
    const list = () => this.repository.listEmergencyContacts(contact.student_profile_id)
    const add = async () => {
      const others = (await this.latest('emergencyContacts')) ?? (await list())
      return this.repository.createEmergencyContact({...contact, priority: others.length + 1})
    }
    const isIt = ({name, phone}: EmergencyContactRecord) => name === contact.name && phone === contact.phone
    return this.change(
      () => addToShown(this.shown('emergencyContacts'), list, add, isIt),
      'emergencyContacts',
    )
  }

  updateEmergencyContact(contact: EmergencyContactUpdateInput) {
    return this.change(() => this.repository.updateEmergencyContact(contact), 'emergencyContacts')
  }

  deleteEmergencyContact(id: string) {
    return this.remove(() => this.repository.deleteEmergencyContact(id), 'emergencyContacts')
  }
}
