import * as operations from '#/features/rosters/operations.generated'
import type {RosterChecklist} from '#/features/rosters/records'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'
import {Signal} from '#/state/Signal'

/** The school's rosters on the server. */
export class RostersRepository {
  /** The last ticks of a page that has been left are saved by now, or wait. */
  readonly ticked = new Signal()

  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  loadAllRosters() {
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.studentRosterList, {input: {...page, order: newestFirst}}),
    )
  }

  createRoster(input: operations.StudentRosterCreateInput) {
    return this.api.runGraphQLMutation(operations.studentRosterCreate, {input})
  }

  renameRoster(id: string, name: string) {
    return this.api.runGraphQLMutation(operations.studentRosterUpdate, {input: {id, name}})
  }

  deleteRoster(id: string) {
    return this.api.runGraphQLMutation(operations.studentRosterDelete, {id})
  }

  async getRosterChecklist(id: string): Promise<RosterChecklist> {
    const {roster, rows} = await this.api.runGraphQLQuery(operations.studentRosterGet, {id})
    return {roster, items: rows, total: rows.length}
  }

  /** Ticks the students whose value is true, and takes the others' ticks away. */
  async setRosterEntries(roster_id: string, ticks: ReadonlyMap<string, boolean>): Promise<RosterChecklist> {
    const entries = Array.from(ticks, ([student_user_id, checked]) => ({student_user_id, checked}))
    const input = {roster_id, entries}
    const {roster, rows} = await this.api.runGraphQLMutation(operations.studentRosterEntriesSet, {input})
    return {roster, items: rows, total: rows.length}
  }
}
