import {RostersRepository} from '#/features/rosters/RostersRepository'
import type {RosterChecklist, RosterChecklistRow} from '#/features/rosters/records'
import {type Ticks, unsentTicks} from '#/features/rosters/unsentTicks'
import {lifecycle} from '#/platform/lifecycle'
import {isRefusal} from '#/session/AppException'
import type {UnsentInput} from '#/session/Unsent'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'
import {runInTurn} from '#/state/runSingleFlight'

/** In milliseconds: so long after the last tick all new ones are saved together. */
const pause = 1500

interface RosterChecklistState {
  /** The server's checklist. */
  readonly checklist: RosterChecklist
  /** The ticks since then, by student. */
  readonly unsaved: ReadonlyMap<string, boolean>
  readonly hasSaved: boolean
}

export const isTicked = ({unsaved}: RosterChecklistState, row: RosterChecklistRow) =>
  unsaved.get(row.student_user_id) ?? row.checked

/** One roster's students with their ticks. A tick shows at once and is never taken back by a bad connection. */
export class RosterChecklistCubit extends LoadingHolder<RosterChecklistState> {
  /** Also kept after the page has been left, while ticks are still being saved. */
  #unsaved: ReadonlyMap<string, boolean> = new Map()
  #rosterId = ''
  #unsent: UnsentInput<string, Ticks> | undefined
  /** Ticks that the server refused are not sent again by the next visit: newer ones would fail with them. */
  #isRefused = false
  #timer: ReturnType<typeof setTimeout> | undefined
  #saving: Promise<void> | undefined

  constructor(private readonly repository = service(RostersRepository)) {
    super({checklist: {roster: undefined, items: [], total: 0}, unsaved: new Map(), hasSaved: false})
    this.own(() => void this.#leave())
    this.own(lifecycle.listen(isInForeground => void (isInForeground || this.save())))
  }

  loadChecklist(rosterId: string) {
    this.#rosterId = rosterId
    if (!this.#unsent) {
      this.#unsent = unsentTicks.open(rosterId)
      if (this.#unsent.found) this.#tick(new Map(this.#unsent.found))
    }
    return this.load('checklist', () => this.repository.getRosterChecklist(rosterId), rosterId)
  }

  toggle(row: RosterChecklistRow): void {
    this.#tick(new Map(this.#unsaved).set(row.student_user_id, !isTicked(this.state, row)))
  }

  #tick(unsaved: ReadonlyMap<string, boolean>): void {
    this.#show(unsaved)
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => this.save(), pause)
  }

  async #leave(): Promise<void> {
    const hasTicked = this.state.hasSaved || this.#unsaved.size > 0
    const saving = this.save()
    // From now on the unsent ticks belong to the next visit, which may begin while these are on their way.
    this.#unsent?.close()
    await saving
    if (this.#isRefused) unsentTicks.open(this.#rosterId).giveUp()
    if (hasTicked) this.repository.ticked.emit()
  }

  /** Saves the ticks. One request follows the other, so that an older tick never arrives after a newer one. */
  save(): Promise<void> {
    clearTimeout(this.#timer)
    this.#saving ??= this.#saveAll().finally(() => {
      this.#saving = undefined
    })
    return this.#saving
  }

  async #saveAll(): Promise<void> {
    while (this.#unsaved.size > 0) {
      const sent = this.#unsaved
      try {
        // The ticks of an earlier visit may still be on their way.
        const set = () => this.repository.setRosterEntries(this.#rosterId, sent)
        const send = () => runInTurn('roster-ticks', this.#rosterId, set)
        const checklist = await this.change(() => this.#unsent!.send(send))
        this.emit({checklist, hasSaved: true})
      } catch (error) {
        // The user has been told; the ticks stay, and go along with the next ones.
        this.#isRefused = isRefusal(error)
        return
      }
      this.#show(new Map([...this.#unsaved].filter(([id, checked]) => sent.get(id) !== checked)))
      // A list on its way may be older than these ticks.
      if (this.state.loads.checklist?.status === 'loading') void this.reload('checklist')
    }
  }

  #show(unsaved: ReadonlyMap<string, boolean>): void {
    this.#unsaved = unsaved
    this.#unsent?.keep(() => (unsaved.size > 0 ? [...unsaved] : undefined))
    this.emit({unsaved})
  }
}
