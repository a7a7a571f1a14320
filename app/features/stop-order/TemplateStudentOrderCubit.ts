import type {BusTripDirection} from '#/api/types.generated'
import {pointOrNone} from '#/components/map/mapFeatures'
import {orderStopsAutomatically, type RideEnds} from '#/features/stop-order/orderStopsAutomatically'
import type {MapPoint} from '#/platform/map/MapPoint'
import {SchoolSettingsRepository} from '#/school/school-settings/SchoolSettingsRepository'
import {BusRepository} from '#/school/transport/BusRepository'
import {type BusStudent, isReturnTrip, pointForDirection} from '#/school/transport/records'
import {ApiException} from '#/session/AppException'
import {service} from '#/shell/service'
import {inOrder} from '#/state/inOrder'
import {LoadingHolder} from '#/state/LoadingHolder'
import {moved} from '#/state/moved'

interface TemplateStudentOrderState {
  /** In the order of the page, first stop first. */
  readonly students: readonly BusStudent[]
  /** Whether the order differs from the server's. */
  readonly dirty: boolean
  readonly selectedId: string | undefined
  /** The order before the automatic one. */
  readonly undoSnapshot: readonly BusStudent[] | undefined
}

/** The order in which a trip's bus stops for its students. */
export class TemplateStudentOrderCubit extends LoadingHolder<TemplateStudentOrderState> {
  constructor(
    private readonly repository = service(BusRepository),
    private readonly settings = service(SchoolSettingsRepository),
  ) {
    super({students: [], dirty: false, selectedId: undefined, undoSnapshot: undefined})
  }

  loadStudents(templateId: string): Promise<void> {
    this.emit({dirty: false, undoSnapshot: undefined})
    return this.load('students', () => this.repository.listTemplateStudents(templateId), templateId)
  }

  selectStudent(selectedId: string): void {
    this.emit({selectedId})
  }

  moveStudent(from: number, to: number): void {
    if (this.state.saving) return
    this.emit({students: moved(this.state.students, from, to), dirty: true, undoSnapshot: undefined})
  }

  /** False when there is nothing to order. */
  applyAutoOrder(direction: BusTripDirection, {start, end}: RideEnds): boolean {
    const {students, saving} = this.state
    const points = students.map(student => pointForDirection(student, direction))
    if (saving || points.filter(point => point).length < 2) return false
    const order = orderStopsAutomatically({points, start, end, goingToSchool: !isReturnTrip({direction})})
    this.emit({students: order.map(index => students[index]!), dirty: true, undoSnapshot: students})
    return true
  }

  undoAutoOrder(): void {
    const {undoSnapshot, saving} = this.state
    if (undoSnapshot && !saving) this.emit({students: undoSnapshot, undoSnapshot: undefined})
  }

  /** Rejects when the order could not be saved, which is told. */
  async save(templateId: string): Promise<void> {
    const ids = this.state.students.map(({id}) => id)
    try {
      await this.change(() => this.repository.reorderTemplateStudents(templateId, ids))
    } catch (error) {
      // Other students may be on the trip by now.
      if (error instanceof ApiException && !error.isNetwork) await this.#renewStudents(templateId, ids)
      throw error
    }
    this.emit({dirty: false, undoSnapshot: undefined})
  }

  /** Loads the students again, in the user's order; new ones come last. */
  #renewStudents(templateId: string, ids: readonly string[]): Promise<void> {
    const request = async () => inOrder(await this.repository.listTemplateStudents(templateId), ids, idOf)
    return this.load('students', request, templateId)
  }

  /** The school's position; undefined when the school has not set it. Rejects when that is unknown. */
  async fetchSchoolPoint(): Promise<MapPoint | undefined> {
    const {latitude, longitude} = await this.settings.fetchSchoolSettings()
    return pointOrNone(latitude, longitude)
  }
}

const idOf = ({id}: BusStudent): string => id
