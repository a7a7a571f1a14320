import type {StudentRosterCreateInput} from '#/features/rosters/operations.generated'
import {RostersRepository} from '#/features/rosters/RostersRepository'
import type {RosterSummary} from '#/features/rosters/records'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The school's rosters. */
export class StudentRostersCubit extends LoadingHolder<{readonly rosters: readonly RosterSummary[]}> {
  constructor(private readonly repository = service(RostersRepository)) {
    super({rosters: []})
    this.own(repository.ticked.listen(() => void this.reload('rosters')))
  }

  loadRosters() {
    return this.load('rosters', () => this.repository.loadAllRosters())
  }

  listRosters() {
    return this.repository.loadAllRosters()
  }

  createRoster(input: StudentRosterCreateInput) {
    return this.change(() => this.repository.createRoster(input), 'rosters')
  }

  renameRoster(id: string, name: string) {
    return this.change(() => this.repository.renameRoster(id, name), 'rosters')
  }

  deleteRoster(id: string) {
    return this.remove(() => this.repository.deleteRoster(id), 'rosters')
  }
}
