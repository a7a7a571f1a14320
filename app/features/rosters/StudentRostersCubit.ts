import type {StudentRosterCreateInput} from '#/features/rosters/operations.generated'
import {RostersRepository} from '#/features/rosters/RostersRepository'
import type {RosterSummary} from '#/features/rosters/records'
import {makeOrFind} from '#/session/changeOrLook'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The school's rosters. */
export class StudentRostersCubit extends LoadingHolder<{readonly rosters: readonly RosterSummary[]}> {
  constructor(private readonly repository = service(RostersRepository)) {
    super({rosters: []})
    this.own(repository.ticked.listen(() => void this.reload('rosters')))
  }

  loadRosters() {
    return this.load('rosters', () => this.repository.listRosters())
  }

  createRoster(input: StudentRosterCreateInput) {
    const known = new Set(this.state.rosters.map(({id}) => id))
    const find = async () =>
      (await this.repository.listRosters()).find(({id, name}) => name === input.name && !known.has(id))
    return this.change(() => makeOrFind(() => this.repository.createRoster(input), find), 'rosters')
  }

  renameRoster(id: string, name: string) {
    return this.change(() => this.repository.renameRoster(id, name), 'rosters')
  }

  deleteRoster(id: string) {
    return this.remove(() => this.repository.deleteRoster(id), 'rosters')
  }
}
