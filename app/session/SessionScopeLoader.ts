import type {TermFields} from '#/school/academic/fragments.generated'
import {academicYearList, termList} from '#/school/academic/operations.generated'
import {userRoleList} from '#/school/roles/operations.generated'
import type {SchoolFields} from '#/school/school-settings/fragments.generated'
import {schoolSettings} from '#/school/school-settings/operations.generated'
import type {TeacherAssignmentFields} from '#/school/teacher-assignments/fragments.generated'
import {teacherAssignmentList} from '#/school/teacher-assignments/operations.generated'
import {isStaffRole, parseUserRole} from '#/session/AppRole'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {authMembershipsMine} from '#/session/operations.generated'
import {SessionCubit} from '#/session/SessionCubit'
import type {Membership, SessionState, SessionUser} from '#/session/SessionState'
import {service} from '#/shell/service'

type Part = Partial<SessionState>

/** Asks the server for all that the session's screens need to know about the user and the school. */
export class SessionScopeLoader {
  #schoolLoads = 0

  constructor(
    private readonly api = service(GraphQLApiEndpoint),
    private readonly session = service(SessionCubit),
  ) {}

  /** Rejects when something could not be had; the rest is there all the same. */
  async load(user: SessionUser): Promise<void> {
    const year = this.#loadAcademicContext()
    const parts = [year, this.#loadPermissions(user), this.#loadSchoolContext(), this.#loadMemberships()]
    if (parseUserRole(user.role) === 'teacher') parts.push(this.#loadTeacherAssignments(user, year))
    const outcomes = await Promise.allSettled(parts.map(part => this.#learn(part)))
    const failed = outcomes.find(outcome => outcome.status === 'rejected')
    if (failed) throw failed.reason
  }

  /** The school's settings as they have just been saved; an earlier answer that is on its way is dropped. */
  applySchoolFeatures(school: SchoolFields): void {
    this.#schoolLoads++
    const {id, name, logo_file_id} = school
    const memberships = this.session.state.memberships.map(membership =>
      membership.school?.id === id
        ? {...membership, school: {...membership.school, name, logo_file_id}}
        : membership,
    )
    this.session.update({...schoolContextOf(school), memberships})
  }

  /** Somebody may have changed how the school is set up. */
  async reloadSchoolFeatureSettings(): Promise<void> {
    await this.#learn(this.#loadSchoolContext()).catch(() => {})
  }

  /** After the school's years or terms have changed. */
  async reloadAcademicContext(): Promise<void> {
    await this.#learn(this.#loadAcademicContext()).catch(() => {})
  }

  /** What a teacher teaches may change from one day to the next. */
  async reloadTeacherAssignments(): Promise<void> {
    const {state} = this.session
    if (!state.user) return
    await this.#learn(this.#loadTeacherAssignments(state.user, Promise.resolve(state))).catch(() => {})
  }

  /** Takes a part over as it comes, unless the session has changed meanwhile. */
  async #learn(part: Promise<Part>): Promise<void> {
    const {session} = this.api
    const known = await part
    if (session === this.api.session) this.session.update(known)
  }

  async #loadMemberships(): Promise<Part> {
    const all = await this.api.runGraphQLQuery(authMembershipsMine)
    const isOpen = ({status, role}: Membership) => status === 'ACTIVE' && isStaffRole(parseUserRole(role))
    return {memberships: all.filter(isOpen)}
  }

  async #loadPermissions({id}: SessionUser): Promise<Part> {
    const filter = {userId: id}
    const roles = await fetchAllPages(page =>
      this.api.runGraphQLQuery(userRoleList, {input: {...page, filter}}),
    )
    const held = roles.flatMap(({role}) => role?.permissions ?? [])
    // Somebody who may change something may see it too.
    const seen = held.map(key => key.replace(/_(CREATE|UPDATE|MANAGE)$/, '_VIEW'))
    const permissions = [...new Set([...held, ...seen])]
    // The server may have said meanwhile that somebody else owns the school.
    const isSchoolOwner = this.session.state.user?.is_school_owner ?? false
    return {permissions, permissionsLoaded: true, isSchoolOwner}
  }

  async #loadSchoolContext(): Promise<Part> {
    const turn = ++this.#schoolLoads
    const school = await this.api.runGraphQLQuery(schoolSettings)
    return turn === this.#schoolLoads ? schoolContextOf(school) : {}
  }

  async #loadAcademicContext(): Promise<Part> {
    const ofAllYears = this.#fetchAllTerms().catch(() => [])
    const years = await fetchAllPages(page => this.api.runGraphQLQuery(academicYearList, {input: page}))
    const year = currentOf(years)
    if (!year) return {academicContextLoaded: true}
    let terms = (await ofAllYears).filter(term => term.academic_year_id === year.id)
    // A year is worth knowing even when its terms cannot be had.
    if (terms.length === 0) terms = await this.#fetchAllTerms({academic_year_id: year.id}).catch(() => [])
    return {
      academicContextLoaded: true,
      currentAcademicYearId: year.id,
      currentAcademicYear: year,
      currentTermId: currentOf(terms)?.id,
    }
  }

  #fetchAllTerms(filter?: {academic_year_id: string}): Promise<TermFields[]> {
    return fetchAllPages(page => this.api.runGraphQLQuery(termList, {input: {...page, filter}}))
  }

  async #loadTeacherAssignments({id}: SessionUser, year: Promise<Part>): Promise<Part> {
    const filter = {teacher_user_id: id}
    const [all, {currentAcademicYearId}] = await Promise.all([
      fetchAllPages(page => this.api.runGraphQLQuery(teacherAssignmentList, {input: {...page, filter}})),
      year,
    ])
    const isCurrent = ({academic_year_id}: TeacherAssignmentFields) =>
      !currentAcademicYearId || academic_year_id === currentAcademicYearId
    return {teacherAssignments: all.filter(isCurrent), teacherAssignmentsLoaded: true}
  }
}

/** The year or term that is marked as current, else the first. */
const currentOf = <Item extends {readonly is_current: boolean}>(items: readonly Item[]): Item | undefined =>
  items.find(item => item.is_current) ?? items[0]

const schoolContextOf = (school: SchoolFields): Partial<SessionState> => ({
  schoolContextLoaded: true,
  schoolType: school.school_type,
  schoolManagementEnabled: school.feature_tag_school_management,
  busFeatureEnabled: school.feature_tag_bus,
  busNotifyMode: school.bus_notify_mode,
  homePositivesEnabled: school.home_positives_enabled,
  studentCardsEnabled: school.student_cards_enabled,
  studentNumberAuto: school.student_number_auto,
  announcementCommentsEnabled: school.announcement_comments_enabled,
  parentStudentEditEnabled: school.parent_student_edit_enabled,
  tuitionPerSubjectEnabled: school.tuition_per_subject_enabled,
  saveToGalleryEnabled: school.save_to_gallery_enabled,
  photoQuality: school.photo_high_quality === 'ORIGINAL' ? 'ORIGINAL' : 'HIGH',
  videoQuality: school.video_high_quality === 'HIGH_1080P' ? 'HIGH_1080P' : 'MEDIUM_720P',
  timeZone: school.timezone,
  weekendDays: (school.weekend_days ?? []).filter(day => day >= 0 && day <= 6).sort(),
  bellSchedule: school.period_schedule,
})
