import type {Role} from '#/api/types.generated'
import type {MapPoint} from '#/platform/map/MapPoint'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {BusRepository} from '#/school/transport/BusRepository'
import type {
  BusCreateInput,
  BusTripTemplateCreateInput,
  BusTripTemplateUpdateInput,
  BusUpdateInput,
  NewAccountInput,
} from '#/school/transport/operations.generated'
import type {BusRecord, BusStudent, TripTemplateRecord} from '#/school/transport/records'
import {isStaff, peopleWithPhone} from '#/school/users/peopleWithPhone'
import {UsersRepository} from '#/school/users/UsersRepository'
import {AlreadyStaffException, leavesDoubt, mayHaveArrived} from '#/session/AppException'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface BusDetailState {
  readonly bus: BusRecord | undefined
  /** The students of the shown trip, in the order of their stops. */
  readonly students: readonly BusStudent[]
}

/** One bus and its trips, as the office sets them up. */
export class BusDetailCubit extends LoadingHolder<BusDetailState> {
  constructor(
    private readonly repository = service(BusRepository),
    private readonly users = service(UsersRepository),
    private readonly enrollments = service(StudentsRepository),
  ) {
    super({bus: undefined, students: []})
  }

  loadBus(id: string) {
    return this.load('bus', () => this.repository.getBus(id), id)
  }

  async listNewestBuses() {
    return (await this.repository.listNewestBuses()).items
  }

  createBus(input: BusCreateInput) {
    return this.change(() => this.repository.createBus(input))
  }

  updateBus(input: BusUpdateInput) {
    return this.change(() => this.repository.updateBus(input), 'bus')
  }

  async listTemplates(busId: string) {
    return (await this.repository.getBus(busId)).trip_templates
  }

  createTemplate(input: BusTripTemplateCreateInput) {
    return this.change(() => this.repository.createTripTemplate(input), 'bus')
  }

  updateTemplate(input: BusTripTemplateUpdateInput) {
    return this.change(() => this.repository.updateTripTemplate(input), 'bus')
  }

  /** Adds the ride home, of which a trip has one: where it is there by now, a failure does not matter. */
  createPairFor({id, bus_id}: Pick<TripTemplateRecord, 'id' | 'bus_id'>): Promise<void> {
    const hasPair = async () =>
      (await this.listTemplates(bus_id)).some(template => template.id === id && template.paired_template_id)
    return this.change(async () => {
      try {
        await this.repository.createTripTemplatePair(id)
      } catch (error) {
        if (!leavesDoubt(error) || !(await hasPair().catch(() => false))) throw error
      }
    }, 'bus')
  }

  unpairTemplate(id: string) {
    return this.change(() => this.repository.unpairTripTemplate(id), 'bus')
  }

  /**
   * One after the other: when the first stays, the others do too. So the running one comes first, which the school
   * refuses to delete. After a lost answer a trip is most likely gone.
   */
  async deleteTemplates(ids: readonly string[]) {
    await this.reload('bus')
    const running = this.state.bus?.active_trip?.template_id
    for (const id of [...ids].sort((one, other) => Number(other === running) - Number(one === running))) {
      await this.remove(() => this.repository.deleteTripTemplate(id), 'bus').catch(error => {
        if (!mayHaveArrived(error)) throw error
      })
    }
  }

  loadTripStudents(templateId: string) {
    return this.load('students', () => this.repository.listTemplateStudents(templateId), templateId)
  }

  addStudentToTrip(templateId: string, studentUserId: string) {
    return this.change(
      () => this.repository.assignStudentToTemplate(templateId, studentUserId),
      'students',
      'bus',
    )
  }

  /** Only students whom the school has enrolled for the bus can ride with it. */
  enrollAndAdd(templateId: string, student_user_id: string) {
    return this.change(
      async () => {
        await this.enrollments.createEnrollment({student_user_id, bus: true})
        await this.repository.assignStudentToTemplate(templateId, student_user_id)
      },
      'students',
      'bus',
    )
  }

  removeStudentFromTrip(templateId: string, busStudentId: string) {
    return this.remove(
      () => this.repository.removeStudentFromTemplate(templateId, busStudentId),
      'students',
      'bus',
    )
  }

  setStudentHomePoint(busStudentId: string, point: MapPoint) {
    return this.change(() => this.repository.setStudentHomePoint(busStudentId, point), 'students')
  }

  assignCrew(template_id: string, user_id: string) {
    return this.change(() => this.repository.assignTemplateStaff({template_id, user_id}), 'bus')
  }

  /** The newest users with this role. */
  async listNewest(role: Role) {
    return (await this.users.listSchoolUsers({roles: [role]}, 0, 100)).items
  }

  /** Refuses somebody who works here already. Answers with a parent, who keeps the account and its password. */
  assignNewAccount(template_id: string, new_account: NewAccountInput) {
    return this.change(async () => {
      const known = await peopleWithPhone(this.users, new_account.phone)
      if (known.some(isStaff)) throw new AlreadyStaffException()
      await this.repository.assignTemplateStaff({template_id, new_account})
      return known[0]
    }, 'bus')
  }

  removeCrew(templateId: string, userId: string) {
    return this.remove(() => this.repository.removeTemplateStaff(templateId, userId), 'bus')
  }
}
