import {StateHolder} from '#/state/StateHolder'

/** Why pages have no content, by the router's keys of the pages: other views on them do not say the same. */
export class PageFailures extends StateHolder<{readonly reasons: ReadonlyMap<number | undefined, string>}> {
  constructor() {
    super({reasons: new Map()})
  }

  set(page: number | undefined, reason = ''): void {
    this.emit({reasons: new Map(this.state.reasons).set(page, reason)})
  }
}
