import type {BusTripDirection} from '#/api/types.generated'
import {BusRepository} from '#/features/transport/BusRepository'
import type {BusCreateInput, BusUpdateInput} from '#/features/transport/operations.generated'
import type {BusRecord} from '#/features/transport/records'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface BusDetail {
  readonly bus: BusRecord | undefined
}

/** One bus as the office sets it up: itself and its trips. */
export class BusDetailCubit extends LoadingHolder<BusDetail> {
  constructor(private readonly repository = service(BusRepository)) {
    super({bus: undefined})
  }

  loadBus(id: string) {
    return this.load('bus', () => this.repository.getBus(id), id)
  }

  createBus(input: BusCreateInput) {
    return this.change(() => this.repository.createBus(input))
  }

  updateBus(input: BusUpdateInput) {
    return this.change(() => this.repository.updateBus(input), 'bus')
  }

  createTemplate(busId: string, direction: BusTripDirection, name: string, time: string | undefined) {
    return this.change(() => this.repository.createTripTemplate(busId, direction, name, time), 'bus')
  }

  /** There and back. Without the way back the way there stays, and can be completed later. */
  createTemplateWithPair(busId: string, name: string, time: string | undefined) {
    const create = async () => {
      const {id} = await this.repository.createTripTemplate(busId, 'GO_TO_SCHOOL', name, time)
      await this.repository.createTripTemplatePair(id)
    }
    return this.change(create, 'bus')
  }

  updateTemplate(id: string, changes: {name?: string; scheduled_start_time?: string | undefined}) {
    return this.change(() => this.repository.updateTripTemplate({id, ...changes}), 'bus')
  }

  createPairFor(templateId: string) {
    return this.change(() => this.repository.createTripTemplatePair(templateId), 'bus')
  }

  unpairTemplate(id: string) {
    return this.change(() => this.repository.unpairTripTemplate(id), 'bus')
  }

  /** One after the other: when the first stays, the others do too. */
  deleteTemplates(ids: readonly string[]) {
    const remove = async () => {
      for (const id of ids) await this.repository.deleteTripTemplate(id)
    }
    return this.change(remove, 'bus')
  }
}
