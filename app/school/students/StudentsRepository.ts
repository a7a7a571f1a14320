import * as operations from '#/school/students/operations.generated'
import type {StudentBusTrip} from '#/school/students/records'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'

/** How many students come at a time while a list is scrolled. */
const pageSize = 30

/** No student has more parents or contacts than this. */
const enough = 50

/** The school's students, with their parents and emergency contacts, on the server. */
export class StudentsRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** One page of the students that a filter lets through; those of a section come by name. */
  listStudents(filter: operations.StudentListInputFilter, offset: number, limit = pageSize) {
    const input = {filter, limit, offset, ...(!filter.section_id && {order: newestFirst})}
    return this.api.runGraphQLQuery(operations.studentList, {input})
  }

  listAllStudents(filter: operations.StudentListInputFilter) {
    return fetchAllPages(({offset, limit}) => this.listStudents(filter, offset, limit))
  }

  getStudent(id: string) {
    return this.api.runGraphQLQuery(operations.studentGet, {id})
  }

  /** Null for a person who is no student. */
  async getStudentProfileByUser(userId: string) {
    return (await this.api.runGraphQLQuery(operations.studentProfileByUser, {id: userId})).student_profile
  }

  enrollStudent(input: operations.StudentEnrollInput) {
    return this.api.runGraphQLMutation(operations.studentEnroll, {input})
  }

  updateStudent(input: operations.StudentUpdateInput) {
    return this.api.runGraphQLMutation(operations.studentUpdate, {input})
  }

  loadStudentDeletePreview(id: string) {
    return this.api.runGraphQLQuery(operations.studentDeletePreview, {id})
  }

  deleteStudent(id: string) {
    return this.api.runGraphQLMutation(operations.studentDelete, {id})
  }

  async listParentLinks(student_user_id: string) {
    const input = {filter: {student_user_id}, limit: enough}
    return (await this.api.runGraphQLQuery(operations.parentStudentList, {input})).items
  }

  async listParentLinksOfParent(parent_user_id: string) {
    const input = {filter: {parent_user_id}, limit: enough}
    return (await this.api.runGraphQLQuery(operations.parentStudentListByParent, {input})).items
  }

  assignParent(input: operations.ParentStudentAssignInput) {
    return this.api.runGraphQLMutation(operations.parentStudentAssign, {input})
  }

  /** Gives the student a parent whom the school does not know yet. */
  linkNewParent(input: operations.ParentStudentLinkInput) {
    return this.api.runGraphQLMutation(operations.parentStudentLink, {input})
  }

  updateParentLink(input: operations.ParentStudentUpdateInput) {
    return this.api.runGraphQLMutation(operations.parentStudentUpdate, {input})
  }

  removeParentLink(id: string) {
    return this.api.runGraphQLMutation(operations.parentStudentRemove, {id})
  }

  async listEmergencyContacts(student_profile_id: string) {
    const input = {filter: {student_profile_id}, limit: enough}
    return (await this.api.runGraphQLQuery(operations.emergencyContactList, {input})).items
  }

  createEmergencyContact(input: operations.EmergencyContactCreateInput) {
    return this.api.runGraphQLMutation(operations.emergencyContactCreate, {input})
  }

  updateEmergencyContact(input: operations.EmergencyContactUpdateInput) {
    return this.api.runGraphQLMutation(operations.emergencyContactUpdate, {input})
  }

  deleteEmergencyContact(id: string) {
    return this.api.runGraphQLMutation(operations.emergencyContactDelete, {id})
  }

  /** All enrollments of one student, of all years or of the given one. */
  listEnrollments(student_user_id: string, academic_year_id?: string) {
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.studentEnrollmentList, {
        input: {filter: {student_user_id, academic_year_id}, ...page},
      }),
    )
  }

  /** One page of a year's enrollments without a fee: of one student, or of all. */
  listUnbilledEnrollments(
    of: Pick<operations.StudentEnrollmentListInputFilter, 'academic_year_id' | 'student_user_id'>,
    offset = 0,
    limit = 100,
  ) {
    const filter = {...of, tuition_plan_missing: true}
    return this.api.runGraphQLQuery(operations.studentEnrollmentList, {input: {filter, limit, offset}})
  }

  createEnrollment(input: operations.StudentEnrollmentCreateInput) {
    return this.api.runGraphQLMutation(operations.studentEnrollmentCreate, {input})
  }

  updateEnrollment(input: operations.StudentEnrollmentUpdateInput) {
    return this.api.runGraphQLMutation(operations.studentEnrollmentUpdate, {input})
  }

  removeEnrollment(id: string, remove_fee: boolean) {
    return this.api.runGraphQLMutation(operations.studentEnrollmentRemove, {id, remove_fee})
  }

  /** Ties an enrollment to the fee that is paid for it. */
  linkTuitionPlan(id: string, tuition_plan_id: string) {
    return this.api.runGraphQLMutation(operations.studentEnrollmentTuitionLink, {id, tuition_plan_id})
  }

  /** The trips on which the student has a place, by bus. */
  async getStudentBusTrips(id: string): Promise<readonly StudentBusTrip[]> {
    const {bus_students} = await this.api.runGraphQLQuery(operations.studentBusTripsGet, {id})
    return bus_students.flatMap(({bus, template_memberships}) =>
      template_memberships.map(({template_id, direction}) => ({
        templateId: template_id,
        isPickup: direction === 'GO_TO_SCHOOL',
        busId: bus.id,
        busName: bus.name,
      })),
    )
  }
}
