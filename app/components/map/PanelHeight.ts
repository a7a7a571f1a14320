import {StateHolder} from '#/state/StateHolder'

/** How much of its page's height a panel takes: 0.5 is half. The page owns it, so that it outlives the panel. */
export class PanelHeight extends StateHolder<{readonly share: number}> {
  constructor(share: number) {
    super({share})
  }

  change(share: number): void {
    this.emit({share})
  }
}
