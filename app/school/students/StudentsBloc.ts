import {AcademicRepository} from '#/school/academic/AcademicRepository'
import {feeOfOtherGrade} from '#/school/students/feeOfOtherGrade'
import type {
  EmergencyContactCreateInput,
  EmergencyContactUpdateInput,
  ParentStudentAssignInput,
  ParentStudentLinkInput,
  ParentStudentUpdateInput,
  StudentEnrollInput,
  StudentListInputFilter,
  StudentUpdateInput,
} from '#/school/students/operations.generated'
import type {EmergencyContactRecord, ParentLink, StudentSummary} from '#/school/students/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import type {SchoolUserUpdateInput} from '#/school/users/operations.generated'
import {isStaff, peopleWithPhone} from '#/school/users/peopleWithPhone'
import {UsersRepository} from '#/school/users/UsersRepository'
import {mayHaveArrived} from '#/session/AppException'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'
import {sideBySide} from '#/state/sideBySide'

interface StudentsState {
  readonly students: ListPage<StudentSummary>
  /** The student whose pages are open. */
  readonly currentStudent: StudentSummary | undefined
  readonly parentLinks: readonly ParentLink[]
  readonly emergencyContacts: readonly EmergencyContactRecord[]
}

/** The students who could not be moved, and the reason for the first. */
interface SectionMove {
  readonly notMoved: readonly StudentSummary[]
  readonly problem: string | undefined
  /** Students in a new grade who still have the fee of the old one. */
  readonly withOldFee: readonly StudentSummary[]
}

/** The students of a list, or one student with parents and emergency contacts, as one page shows and changes them. */
export class StudentsBloc extends LoadingHolder<StudentsState> {
  readonly #enrollments = new Map<string, ReturnType<StudentsRepository['listEnrollments']>>()

  constructor(
    private readonly repository = service(StudentsRepository),
    private readonly users = service(UsersRepository),
  ) {
    super({students: noPages, currentStudent: undefined, parentLinks: [], emergencyContacts: []})
  }

  /** While only the search changes, the students found before stay until the answer is there. */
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

  /** The student of an account; undefined for other people's. */
  loadStudentProfile(userId: string) {
    const load = async () => (await this.repository.getStudentProfileByUser(userId)) ?? undefined
    return this.load('currentStudent', load, userId)
  }

  /** The newest students of a class, or of the school. */
  async listNewest(place: StudentListInputFilter) {
    return (await this.repository.listStudents(place, 0, 100)).items
  }

  /** `knownAs` is a parent who works here, and signs in as before. */
  enrollStudent(input: StudentEnrollInput) {
    return this.change(async () => {
      const phones = (input.parents ?? []).map(({phone}) => phone)
      const [answer, [knownAs]] = await Promise.all([
        this.repository.enrollStudent(input),
        this.#colleaguesWith(phones),
      ])
      return {...answer, knownAs}
    }, 'students')
  }

  async #colleaguesWith(phones: readonly (string | null | undefined)[]) {
    const found = await Promise.all(phones.map(phone => peopleWithPhone(this.users, phone).catch(() => [])))
    return found.flat().filter(isStaff)
  }

  /** The names belong to the student's account; `account` holds them where they have changed. */
  updateStudent(student: StudentUpdateInput, account?: SchoolUserUpdateInput) {
    return this.change(
      async () => {
        if (account) await this.users.updateSchoolUser(account)
        const updated = await this.repository.updateStudent(student)
        // Shows the changes at once: until the record has been loaded again the page would show the old values.
        if (this.has('currentStudent')) this.emit({currentStudent: updated})
      },
      'students',
      'currentStudent',
    )
  }

  deleteStudent(id: string) {
    return this.remove(() => this.repository.deleteStudent(id), 'students')
  }

  /** Loads what a move needs while its user still chooses other students. */
  expectMove({user_id}: StudentSummary): void {
    const enrollments = this.repository.listEnrollments(user_id)
    enrollments.catch(() => this.#enrollments.delete(user_id))
    this.#enrollments.set(user_id, enrollments)
  }

  /** A student who cannot be moved does not hold up the others. */
  assignStudentsToSection(students: readonly StudentSummary[], sectionId: string): Promise<SectionMove> {
    return this.change(async () => {
      let grade: Promise<string | undefined> | undefined
      const findGrade = () => {
        grade ??= this.#gradeOf(sectionId)
        return grade
      }
      const withOldFee: StudentSummary[] = []
      const move = async (student: StudentSummary) => {
        const moveOnce = () => this.#moveToSection(student, sectionId, findGrade, withOldFee)
        try {
          // After a lost answer nobody knows where the student is; moving him twice does no harm.
          return await moveOnce().catch(error => (mayHaveArrived(error) ? moveOnce() : Promise.reject(error)))
        } catch (error) {
          return userFacingErrorText(error)
        }
      }
      const reasons = await sideBySide(students, move, 10)
      return {
        notMoved: students.filter((_, index) => reasons[index] !== undefined),
        problem: reasons.find(reason => reason !== undefined),
        withOldFee,
      }
    }, 'students')
  }

  /** Answers why the student cannot be moved; undefined once moved. */
  async #moveToSection(
    student: StudentSummary,
    section_id: string,
    findGrade: () => Promise<string | undefined>,
    withOldFee: StudentSummary[],
  ): Promise<string | undefined> {
    const {user_id} = student
    const expected = this.#enrollments.get(user_id)
    this.#enrollments.delete(user_id)
    const enrollments = await (expected ?? this.repository.listEnrollments(user_id))
    const present = enrollments.find(
      ({mode, academic_year}) => mode !== 'BUS' && mode !== 'SUBJECT' && academic_year.is_current,
    )
    if (present) {
      const moved = await this.repository.updateEnrollment({id: present.id, section_id})
      if (feeOfOtherGrade(moved)) withOldFee.push(student)
      return undefined
    }
    const grade_id = await findGrade()
    if (!grade_id) return translate('enroll.noGradeRow')
    await this.repository.createEnrollment({student_user_id: user_id, grade_id, section_id})
    return undefined
  }

  async #gradeOf(sectionId: string): Promise<string | undefined> {
    const sections = await service(AcademicRepository).loadSections()
    return sections.find(({id}) => id === sectionId)?.grade_id
  }

  loadStudentParentLinks(studentUserId: string) {
    return this.load('parentLinks', () => this.repository.listParentLinks(studentUserId), studentUserId)
  }

  assignParent(link: ParentStudentAssignInput) {
    return this.#changeParents(() => this.repository.assignParent(link))
  }

  /** Answers with a parent who works here, and signs in as before. */
  linkNewParent(parent: ParentStudentLinkInput) {
    return this.#changeParents(async () => {
      const colleagues = this.#colleaguesWith([parent.phone])
      await this.repository.linkNewParent(parent)
      return (await colleagues)[0]
    })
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

  /** The student's own record also has the names of father and mother. */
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

  /** A new contact is the last to be called. */
  createEmergencyContact(contact: Omit<EmergencyContactCreateInput, 'priority'>) {
    return this.change(async () => {
      const others =
        (await this.latest('emergencyContacts')) ??
        (await this.repository.listEmergencyContacts(contact.student_profile_id))
      return this.repository.createEmergencyContact({...contact, priority: others.length + 1})
    }, 'emergencyContacts')
  }

  updateEmergencyContact(contact: EmergencyContactUpdateInput) {
    return this.change(() => this.repository.updateEmergencyContact(contact), 'emergencyContacts')
  }

  deleteEmergencyContact(id: string) {
    return this.remove(() => this.repository.deleteEmergencyContact(id), 'emergencyContacts')
  }
}
