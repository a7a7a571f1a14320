import type {BusTripDirection} from '#/api/types.generated'
import type {MapPoint} from '#/platform/map/MapPoint'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {BusRepository} from '#/school/transport/BusRepository'
import type {BusCreateInput, BusUpdateInput, NewAccountInput} from '#/school/transport/operations.generated'
import type {BusRecord, BusStudent, TripTemplateRecord} from '#/school/transport/records'
import {peopleWithPhone, staffRoles} from '#/school/users/peopleWithPhone'
import {UsersRepository} from '#/school/users/UsersRepository'
import {AlreadyStaffException} from '#/session/AppException'
import {addToShown} from '#/session/addToShown'
import {changeOrLook} from '#/session/changeOrLook'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface BusDetailState {
  readonly bus: BusRecord | undefined
  /** Of the trip that is shown, in the order of their stops. */
  readonly students: readonly BusStudent[]
}

/** One bus as the office sets it up: itself and its trips. */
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

  createBus(input: BusCreateInput) {
    const ofThatName = async () =>
      (await this.repository.listBuses(0, input.name)).items.filter(({name}) => name === input.name)
    const add = (): Promise<{readonly id: string}> => this.repository.createBus(input)
    return this.change(async () => addToShown(await ofThatName(), ofThatName, add))
  }

  updateBus(input: BusUpdateInput) {
    return this.change(() => this.repository.updateBus(input), 'bus')
  }

  createTemplate(busId: string, direction: BusTripDirection, name: string, time: string | undefined) {
    return this.change(() => this.#makeTemplate(busId, direction, name, time), 'bus')
  }

  #makeTemplate(busId: string, direction: BusTripDirection, name: string, time: string | undefined) {
    const list = async () => (await this.repository.getBus(busId)).trip_templates
    const add = () => this.repository.createTripTemplate(busId, direction, name, time)
    const isIt = (template: TripTemplateRecord) => template.name === name && template.direction === direction
    return addToShown(this.state.bus?.trip_templates, list, add, isIt)
  }

  /**
   * There and back. Without the way back, which is told, the way there stays and can be completed later: sent once
   * more, the form would make a second one.
   */
  createTemplateWithPair(busId: string, name: string, time: string | undefined) {
    const create = async () => {
      const {id} = await this.#makeTemplate(busId, 'GO_TO_SCHOOL', name, time)
      await this.createPairFor(id).catch(() => {})
    }
    return this.change(create, 'bus')
  }

  updateTemplate(id: string, changes: {name?: string; scheduled_start_time?: string | undefined}) {
    return this.change(() => this.repository.updateTripTemplate({id, ...changes}), 'bus')
  }

  createPairFor(templateId: string) {
    return this.change(() => this.repository.createTripTemplatePair(templateId), 'bus')
  }

  unpairTemplate(id: string) {
    return this.change(() => this.repository.unpairTripTemplate(id), 'bus')
  }

  /** One after the other: when the first stays, the others do too. When another one stays, the first is gone. */
  deleteTemplates(ids: readonly string[]) {
    const remove = async () => {
      for (const id of ids) await this.repository.deleteTripTemplate(id)
    }
    return this.change(() => remove().finally(() => void this.reload('bus')))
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

  /** Only whom the school has enrolled for the bus can ride with it. */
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

  /** Somebody whose phone is a staff member's works here already, also where the number is written otherwise. */
  assignNewAccount(template_id: string, new_account: NewAccountInput) {
    return this.change(async () => {
      const known = await peopleWithPhone(this.users, staffRoles, new_account.phone)
      if (known.length > 0) throw new AlreadyStaffException()
      const isMade = async () => (await peopleWithPhone(this.users, staffRoles, new_account.phone)).length > 0
      await changeOrLook(() => this.repository.assignTemplateStaff({template_id, new_account}), isMade)
    }, 'bus')
  }

  removeCrew(templateId: string, userId: string) {
    return this.remove(() => this.repository.removeTemplateStaff(templateId, userId), 'bus')
  }
}
