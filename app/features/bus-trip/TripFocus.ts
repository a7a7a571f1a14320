import type {View} from 'react-native'
import {FloatingCubit} from '#/components/floating/FloatingCubit'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {distanceBetween} from '#/components/map/geodesy'
import {PanelHeight} from '#/components/map/PanelHeight'
import {near, stopped} from '#/features/bus-trip/stopPrompts'
import type {RecordedAction} from '#/features/bus-trip/tripStudentActions'
import type {MapPadding} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'
import {TripMapCameraHandle} from '#/school/transport/TripMapCameraHandle'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {Signal} from '#/state/Signal'
import {StateHolder} from '#/state/StateHolder'

interface Stop {
  readonly studentUserId: string
  readonly point: MapPoint | undefined
}

const nobody: ReadonlySet<string> = new Set()
const half = 0.5

/** The students whom a trip's map and list point out together, and how much of each can be seen. */
export class TripFocus extends StateHolder<{
  readonly highlighted: ReadonlySet<string>
  /** Recordings that can still be taken back, by student. */
  readonly counting: ReadonlyMap<string, RecordedAction>
  /** The last student whom the driver has recorded as boarding, or as not boarding. */
  readonly last: string | undefined
}> {
  readonly panel: PanelHeight
  readonly camera = new TripMapCameraHandle()
  /** Tells which student's row is to come into view. */
  readonly reveal = new Signal<string>()
  /** Tells which student follows on which: the list moves no further than the next row needs. */
  readonly moveOn = new Signal<{readonly last: string | undefined; readonly next: string}>()
  /**
   * In pixels: the page's height, and how much of it is covered from above. The students may stand beside the map and
   * cover none of it.
   */
  readonly drawn = {height: 0, head: 0, isBeside: false}
  /** The drawn rows, by the ids of their students. */
  readonly rows = new Map<string, View>()

  /** Where somebody got on or off or the list led on last, as far as that is known, and to whom it has led since. */
  #way: {readonly from: MapPoint | undefined; readonly led?: string | undefined} = {from: undefined}
  readonly #usual: number

  /** The part of the page's height that the panel of students takes at first. */
  constructor(usual = 0.38) {
    super({highlighted: nobody, counting: new Map(), last: undefined})
    this.#usual = usual
    this.panel = new PanelHeight(usual)
  }

  /** Shows a student's home on the map; called again, it points out nobody. */
  locate({studentUserId, point}: Stop, bus: MapPoint | undefined): void {
    if (this.#isPointedOut([studentUserId])) {
      this.emit({highlighted: nobody})
      return
    }
    if (!point) {
      showAppSnackbar(translate('No location set'), 'info', 4000)
      return
    }
    this.emit({highlighted: new Set([studentUserId])})
    if (this.panel.state.share > half) this.panel.change(this.#usual)
    const {covered} = this
    if (covered) this.camera.fitTo([...(bus ? [bus] : []), point], covered)
  }

  count(studentUserId: string, action: RecordedAction | undefined): void {
    const counting = new Map(this.state.counting)
    if (!counting.delete(studentUserId) && !action) return
    if (action) counting.set(studentUserId, action)
    this.emit({counting})
  }

  /** A student's recording can no longer be taken back: it is the next one's turn. */
  goOn(studentUserId: string): void {
    this.count(studentUserId, undefined)
    this.emit({last: studentUserId})
  }

  /** Somebody has got on or off, and the driver may tap there once more. */
  stopAt(bus: MapPoint | undefined): void {
    this.#way = {from: bus}
  }

  /**
   * On the way home, the list leads to the student whose home the bus comes to. Only driving does that: after a tap or a
   * while, the next "Reached home" would come under a finger that still records the last one. Who is still on the bus
   * beyond his home, asleep or forgotten, holds up nobody.
   */
  driveOn(bus: MapPoint, homes: readonly Stop[]): void {
    if (this.isHeld) return
    const {from = bus, led} = this.#way
    // A home that is not on the map may be the very next one.
    const away = ({point}: Stop) => (point ? distanceBetween(point, bus) : 0)
    // Neighbours keep the route's order: the position of a bus that stands between their doors wavers.
    const reach = Math.min(near, Math.min(...homes.map(away)) + stopped)
    const next = homes.find(home => away(home) <= reach)?.studentUserId
    const leads = next !== undefined && next !== led && distanceBetween(from, bus) > stopped
    this.#way = leads ? {from: bus, led: next} : {from, led}
    if (leads) this.moveOn.emit({last: undefined, next})
  }

  /**
   * Whether the list has to stay where it is: where a tap can still be taken back, the driver may tap once more, and an
   * open menu would stand beside another student.
   */
  get isHeld(): boolean {
    return this.state.counting.size > 0 || service(FloatingCubit).state.layers.some(({isOpen}) => isOpen)
  }

  /** How much of the map is covered from its edges; undefined before it is drawn. */
  get covered(): MapPadding | undefined {
    const {height, head, isBeside} = this.drawn
    const bottom = isBeside ? 48 : Math.min(height * this.panel.state.share + 32, height * half)
    return height > 0 ? {left: 48, top: head + 24, right: 48, bottom} : undefined
  }

  /** Shows in the list who lives at a place that was tapped on the map; tapped again, it points out nobody. */
  tapHomes(studentUserIds: readonly string[]): void {
    if (this.#isPointedOut(studentUserIds)) this.emit({highlighted: nobody})
    else this.showStudents(studentUserIds)
  }

  showStudents(studentUserIds: readonly string[]): void {
    const [first] = studentUserIds
    if (first === undefined) return
    this.emit({highlighted: new Set(studentUserIds)})
    if (this.panel.state.share < this.#usual) this.panel.change(this.#usual)
    this.reveal.emit(first)
  }

  #isPointedOut(ids: readonly string[]): boolean {
    const {highlighted} = this.state
    return highlighted.size > 0 && highlighted.size === ids.length && ids.every(id => highlighted.has(id))
  }
}
