import type {View} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {PanelHeight} from '#/components/map/PanelHeight'
import type {RecordedAction} from '#/features/bus-trip/tripStudentActions'
import type {MapPadding} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'
import {TripMapCameraHandle} from '#/school/transport/TripMapCameraHandle'
import {translate} from '#/shell/texts/translate'
import {Signal} from '#/state/Signal'
import {StateHolder} from '#/state/StateHolder'

interface Stop {
  readonly studentUserId: string
  readonly point: MapPoint | undefined
}

const nobody: ReadonlySet<string> = new Set()
const half = 0.5

/** Which students a trip's map and list point out together, and what one sees of either. */
export class TripFocus extends StateHolder<{
  readonly highlighted: ReadonlySet<string>
  /** What can still be taken back, by student. */
  readonly counting: ReadonlyMap<string, RecordedAction>
  /** For whom the driver has last recorded that he gets on, or does not. */
  readonly last: string | undefined
}> {
  readonly panel: PanelHeight
  readonly camera = new TripMapCameraHandle()
  /** Tells whose row is to come into view. */
  readonly reveal = new Signal<string>()
  /** Tells who comes after whom: the list moves no further than the next row needs. */
  readonly moveOn = new Signal<{readonly last: string | undefined; readonly next: string}>()
  /**
   * In pixels, as it is drawn: the page's height, and how much of it is covered from above. The students may stand
   * beside the map and cover none of it.
   */
  readonly drawn = {height: 0, head: 0, isBeside: false}
  /** The drawn rows, by the ids of their students. */
  readonly rows = new Map<string, View>()

  readonly #usual: number

  /** As much of the page's height as the panel of students takes at first. */
  constructor(usual = 0.38) {
    super({highlighted: nobody, counting: new Map(), last: undefined})
    this.#usual = usual
    this.panel = new PanelHeight(usual)
  }

  /** Shows on the map where a student lives; asked again, it points out nobody. */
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

  /** What was recorded for a student can no longer be taken back: the next one's turn has come. */
  goOn(studentUserId: string): void {
    this.count(studentUserId, undefined)
    this.emit({last: studentUserId})
  }

  /** What lies over the map, from its edges; undefined before it is drawn. */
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
