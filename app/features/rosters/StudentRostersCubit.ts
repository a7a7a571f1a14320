import type {StudentRosterCreateInput} from '#/features/rosters/operations.generated'
import {RostersRepository} from '#/features/rosters/RostersRepository'
import type {RosterSummary} from '#/features/rosters/records'
import {unsentTicks} from '#/features/rosters/unsentTicks'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface StudentRostersState {
  readonly rosters: readonly RosterSummary[]
  /** The rosters with ticks that the school does not have yet. */
  readonly unsentIds: readonly string[]
}

/** The school's rosters. */
export class StudentRostersCubit extends LoadingHolder<StudentRostersState> {
  constructor(private readonly repository = service(RostersRepository)) {
    super({rosters: [], unsentIds: []})
    this.own(repository.ticked.listen(() => void this.reload('rosters')))
  }

  loadRosters() {
    return this.load('rosters', () => {
      // Shown without a network, too.
      this.emit({unsentIds: unsentTicks.list().map(({place}) => place)})
      return this.repository.loadAllRosters()
    })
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
