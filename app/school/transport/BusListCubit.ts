import {BusRepository} from '#/school/transport/BusRepository'
import type {BusListItemFields} from '#/school/transport/fragments.generated'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The buses that a member of staff may see: a driver his own, and supervisors all of them. */
export class BusListCubit extends LoadingHolder<{readonly buses: ListPage<BusListItemFields>}> {
  constructor(private readonly repository = service(BusRepository)) {
    super({buses: {items: [], total: 0}})
  }

  loadBuses(search = ''): Promise<void> {
    const words = search.trim()
    return this.loadPages('buses', (...page) => this.repository.listBuses(words, ...page), words)
  }

  deleteBus(id: string): Promise<unknown> {
    return this.remove(() => this.repository.deleteBus(id), 'buses')
  }
}
