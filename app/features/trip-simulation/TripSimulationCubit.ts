import type {BusTripDirection} from '#/api/types.generated'
import type {StudentTripAction} from '#/features/bus-trip/tripStudentActions'
import {SimulatedBusRun, type SimulationSnapshot} from '#/features/trip-simulation/SimulatedBusRun'
import type {MapPoint} from '#/platform/map/MapPoint'
import {type BusStudent, isReturnTrip, personFullName, pointForDirection} from '#/school/transport/records'
import type {KnownTripStatus} from '#/school/transport/studentTripStatus'
import {StateHolder} from '#/state/StateHolder'

export interface TripSimulationConfig {
  /** The trip's name, else the bus's. */
  readonly title: string
  readonly direction: BusTripDirection
  /** In the order of their stops. */
  readonly students: readonly BusStudent[]
  readonly startPoint: MapPoint
  readonly speedKmh: number
  readonly schoolPoint: MapPoint | undefined
  /** Parents hear of the bus once it is so near; half a kilometre away where the school has set nothing. */
  readonly notifiesItself: boolean
  readonly notifyKm?: number | undefined
  readonly notifyMinutes?: number | undefined
}

/** One student with his status in the rehearsal. */
export interface SimulatedStop {
  readonly studentUserId: string
  readonly name: string
  readonly number: number
  /** The student's stop, if he has one. */
  readonly point: MapPoint | undefined
  readonly status: KnownTripStatus
  /** The seconds until the bus is there; undefined when it will not come, or has been. */
  readonly etaSeconds: number | undefined
}

export interface TripSimulationState {
  readonly stops: readonly SimulatedStop[]
  /** Undefined until the road is known. */
  readonly bus: SimulationSnapshot | undefined
  /** From the bus to its next stop. */
  readonly road: readonly MapPoint[]
  readonly nextStopId: string | undefined
  readonly hasPassedStop: boolean
  readonly schoolEtaSeconds: number | undefined
  readonly isPaused: boolean
  /** The bus has come to the end, and all students on it have arrived. */
  readonly isOver: boolean
}

/** Finds a road through the given points, and for each of them its place in the road. */
type PlanRoad = (
  waypoints: readonly MapPoint[],
) => Promise<{readonly path: readonly MapPoint[]; readonly legEnds: readonly number[]}>

const tickLength = 500

/** A rehearsal of a trip on the device alone: neither the school nor the parents hear of it. */
export class TripSimulationCubit extends StateHolder<TripSimulationState> {
  #run: SimulatedBusRun | undefined
  /** The students at whose stops the present run stops. */
  #route: readonly string[] = []
  /** The students whose stops the bus has passed. */
  readonly #passed = new Set<string>()
  #isRerouteDue = false
  #isRerouting = false
  readonly #returns: boolean
  /** In metres per second. */
  readonly #speed: number

  constructor(
    readonly config: TripSimulationConfig,
    private readonly planRoad: PlanRoad,
  ) {
    const returns = isReturnTrip(config)
    super({
      stops: config.students.map((student, index) => ({
        studentUserId: student.student_user_id,
        name: personFullName(student.student),
        number: index + 1,
        point: pointForDirection(student, config.direction),
        status: returns ? 'IN_BUS' : 'NOT_NOTIFIED',
        etaSeconds: undefined,
      })),
      bus: undefined,
      road: [],
      nextStopId: undefined,
      hasPassedStop: false,
      schoolEtaSeconds: undefined,
      isPaused: false,
      isOver: false,
    })
    this.#returns = returns
    this.#speed = config.speedKmh / 3.6
  }

  /** Drives off as soon as a road has been found. */
  async prepareRoute(): Promise<void> {
    await this.#drive(this.config.startPoint, this.state.stops)
    if (this.isClosed) return
    const timer = setInterval(() => this.tick(), tickLength)
    this.own(() => clearInterval(timer))
  }

  togglePause(): void {
    this.emit({isPaused: !this.state.isPaused})
  }

  /** A student with a final status needs no stop. */
  #isResolvedSimStop({status}: SimulatedStop): boolean {
    return ['ARRIVED', 'NO_SHOW', 'NOT_COMING'].includes(status) || (status === 'IN_BUS' && !this.#returns)
  }

  /** A trip to school ends at the school. */
  get #goal(): readonly MapPoint[] {
    const {schoolPoint} = this.config
    return schoolPoint && !this.#returns ? [schoolPoint] : []
  }

  async #drive(from: MapPoint, stops: readonly SimulatedStop[]): Promise<void> {
    const located = stops.filter(stop => stop.point)
    const homes = located.flatMap(({point}) => point ?? [])
    const {path, legEnds} = await this.planRoad([from, ...homes, ...this.#goal])
    if (this.isClosed || this.state.isOver) return
    this.#route = located.map(({studentUserId}) => studentUserId)
    this.#run = new SimulatedBusRun(path, legEnds.slice(1, homes.length + 1), this.#speed)
    this.#show(this.#run)
  }

  /** Half a second passes. */
  tick(): void {
    const run = this.#run
    if (!run || this.state.isPaused || this.state.isOver) return
    const {phase} = run.tick()
    if (this.config.notifiesItself) this.#alertParents(run)
    this.#passSettled(run)
    if (phase === 'finished') this.#finish()
    this.#show(run)
    const isFree = !this.#isRerouting && !run.isHolding && phase !== 'finished'
    if (this.#isRerouteDue && isFree) void this.#rerouteRemainingStops(run)
  }

  #stopOf(id: string | undefined): SimulatedStop | undefined {
    return this.state.stops.find(stop => stop.studentUserId === id)
  }

  #setStatus(change: (stop: SimulatedStop) => KnownTripStatus | undefined): void {
    this.emit({
      stops: this.state.stops.map(stop => {
        const status = change(stop)
        return status && status !== stop.status ? {...stop, status} : stop
      }),
    })
  }

  #alertParents(run: SimulatedBusRun): void {
    const {notifyKm, notifyMinutes} = this.config
    const isSilent = notifyKm === undefined && notifyMinutes === undefined
    const metres = isSilent ? 500 : (notifyKm ?? 0) * 1000
    const seconds = this.#speed > 1 ? (notifyMinutes ?? 0) * 60 : 0
    const untold = this.#returns ? 'IN_BUS' : 'NOT_NOTIFIED'
    this.#setStatus(({studentUserId, status}) => {
      const distance = run.remainingToStop(this.#route.indexOf(studentUserId))
      const isNear = distance <= Math.max(metres, seconds * this.#speed)
      return status === untold && isNear ? 'NOTIFIED' : undefined
    })
  }

  /** The bus passes, or leaves, the stops of students who no longer need one. */
  #passSettled(run: SimulatedBusRun): void {
    for (;;) {
      const {nextStop} = run
      const next = this.#stopOf(this.#route[nextStop])
      if (!next || !this.#isResolvedSimStop(next)) return
      this.#passed.add(next.studentUserId)
      if (run.isHolding) {
        run.releaseHold()
        return
      }
      run.skipNextStop()
      if (run.nextStop === nextStop) return
    }
  }

  #finish(): void {
    if (!this.#returns) this.#setStatus(({status}) => (status === 'IN_BUS' ? 'ARRIVED' : undefined))
    this.emit({isOver: true})
  }

  /** Plans the road anew, from the bus to the students who still need a stop. */
  async #rerouteRemainingStops(run: SimulatedBusRun): Promise<void> {
    this.#isRerouteDue = false
    for (const id of this.#route.slice(0, run.nextStop)) this.#passed.add(id)
    const pending = this.state.stops.filter(
      stop => stop.point && !this.#passed.has(stop.studentUserId) && !this.#isResolvedSimStop(stop),
    )
    if (pending.length === 0 && this.#goal.length === 0) return
    this.#isRerouting = true
    try {
      await this.#drive(run.snapshot.position, pending)
    } finally {
      this.#isRerouting = false
    }
  }

  /** Records a student's status; a call is no part of the rehearsal. */
  record(studentId: string, action: Exclude<StudentTripAction, 'call'>): void {
    const run = this.#run
    const stop = this.#stopOf(studentId)
    if (!run || !stop) return
    const status = action === 'cancelAbsence' && this.#returns ? 'IN_BUS' : statusAfter[action]
    this.#setStatus(({studentUserId}) => (studentUserId === studentId ? status : undefined))
    const isDecided = ['board', 'alight', 'noShow', 'notComing'].includes(action)
    if (isDecided && run.isHolding && this.#route[run.nextStop] === studentId) {
      this.#passed.add(studentId)
      run.releaseHold()
    } else if ((isDecided || action === 'cancelAbsence') && stop.point && !this.#passed.has(studentId)) {
      this.#isRerouteDue = true
    }
    this.#show(run)
  }

  #show(run: SimulatedBusRun): void {
    const secondsFor = (metres: number) => Math.round(metres / this.#speed)
    const stops = this.state.stops.map(stop => {
      const metres = run.remainingToStop(this.#route.indexOf(stop.studentUserId))
      const isAhead = Number.isFinite(metres) && metres >= 0 && !this.#isResolvedSimStop(stop)
      const etaSeconds = isAhead ? secondsFor(metres) : undefined
      return etaSeconds === stop.etaSeconds ? stop : {...stop, etaSeconds}
    })
    const bus = run.snapshot
    this.emit({
      stops,
      bus,
      road: run.remainingRoute,
      nextStopId: this.#route[run.nextStop],
      hasPassedStop: this.#passed.size > 0,
      schoolEtaSeconds:
        this.#returns || bus.phase === 'finished' ? undefined : secondsFor(run.remainingToEnd),
    })
  }
}

const statusAfter = {
  notify: 'NOTIFIED',
  board: 'IN_BUS',
  atStop: 'BUS_AT_STOP',
  alight: 'ARRIVED',
  noShow: 'NO_SHOW',
  notComing: 'NOT_COMING',
  cancelAbsence: 'NOT_NOTIFIED',
} as const satisfies {readonly [action in StudentTripAction]?: KnownTripStatus}
