import type {MapPoint} from '#/platform/map/MapPoint'
import type {MissingLocationStudentFields} from '#/school/students/fragments.generated'
import {BusRepository, type MissingLocationFilter} from '#/school/transport/BusRepository'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

/** A student who rides with a bus and has no home location. */
export type MissingLocationStudent = MissingLocationStudentFields

interface MissingLocationsState {
  readonly students: ListPage<MissingLocationStudent>
  /** The students whose parents are being asked, or whose home is being saved, by user id. */
  readonly requestingIds: ReadonlySet<string>
  readonly savingIds: ReadonlySet<string>
  readonly notifyingAll: boolean
}

type Busy = 'requestingIds' | 'savingIds'

const pageSize = 100
/** The most parents who are asked in one run, and at once. */
const mostAsked = 1000
const askedAtOnce = 200

/** Students without a home location, whom no bus can fetch yet. */
export class MissingLocationsCubit extends LoadingHolder<MissingLocationsState> {
  #filter: MissingLocationFilter = {}

  constructor(private readonly repository = service(BusRepository)) {
    super({students: noPages, requestingIds: new Set(), savingIds: new Set(), notifyingAll: false})
  }

  loadStudents(filter: MissingLocationFilter): Promise<void> {
    this.#filter = filter
    const request = (offset: number, limit = pageSize) =>
      this.repository.listMissingLocationStudents(filter, offset, limit)
    return this.loadPages('students', request, JSON.stringify(filter))
  }

  /** Asks the parents of one student for his home location. */
  async requestLocation(userId: string): Promise<void> {
    await this.#whileBusy('requestingIds', userId, async () => {
      const {requested_student_user_ids, skipped_student_user_ids} =
        await this.repository.requestStudentLocations([userId])
      this.#markRequestSent([...requested_student_user_ids, ...skipped_student_user_ids])
    })
  }

  /** Asks the parents of all students in the filter who were not asked today; answers how many that were. */
  async notifyAll(): Promise<number> {
    this.emit({notifyingAll: true})
    // The user has agreed to ask these parents, also when another filter is chosen meanwhile.
    const filter = this.#filter
    try {
      return await this.#changeOrReload(async () => {
        const ids = await this.#findUnasked(filter)
        let sum = 0
        for (let start = 0; start < ids.length; start += askedAtOnce) {
          const outcome = await this.repository.requestStudentLocations(ids.slice(start, start + askedAtOnce))
          sum += outcome.requested_student_user_ids.length
          this.#markRequestSent([...outcome.requested_student_user_ids, ...outcome.skipped_student_user_ids])
        }
        return sum
      })
    } finally {
      this.emit({notifyingAll: false})
    }
  }

  async #findUnasked(filter: MissingLocationFilter): Promise<readonly string[]> {
    const ids = new Set<string>()
    for (let offset = 0; ids.size < mostAsked; offset += pageSize) {
      const {items, total} = await this.repository.listMissingLocationStudents(filter, offset, pageSize)
      for (const student of items) if (!student.location_request_sent_today) ids.add(student.user_id)
      if (items.length < pageSize || offset + pageSize >= total) break
    }
    return [...ids]
  }

  /** Saves a student's home; he then leaves the list. */
  async setHomeLocation(userId: string, home: MapPoint): Promise<void> {
    await this.#whileBusy('savingIds', userId, async () => {
      await this.repository.setStudentHomeLocation(userId, home)
      const {items, total} = this.state.students
      const left = items.filter(({user_id}) => user_id !== userId)
      this.emit({students: {items: left, total: total - (items.length - left.length)}})
    })
  }

  async #whileBusy(busy: Busy, userId: string, action: () => Promise<void>): Promise<void> {
    this.emit({[busy]: new Set([...this.state[busy], userId])})
    try {
      await this.#changeOrReload(action)
    } finally {
      this.emit({[busy]: new Set([...this.state[busy]].filter(id => id !== userId))})
    }
  }

  /** After a failure a part of the change may have been made: the list is loaded again. */
  #changeOrReload<Result>(action: () => Promise<Result>): Promise<Result> {
    return this.change(action).catch(error => {
      void this.reload('students')
      throw error
    })
  }

  #markRequestSent(userIds: readonly string[]): void {
    const {items, total} = this.state.students
    const marked = items.map(student =>
      userIds.includes(student.user_id) ? {...student, location_request_sent_today: true} : student,
    )
    this.emit({students: {items: marked, total}})
  }
}
