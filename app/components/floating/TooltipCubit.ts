import type {ComponentType} from 'react'
import {StateHolder} from '#/state/StateHolder'

export interface Tooltip {
  readonly text: string
  /** The place of its button on the screen. */
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
  /** Given with the hint, so that the first page need not load it. */
  readonly View: ComponentType<{tip: Tooltip}>
}

export class TooltipCubit extends StateHolder<{readonly tip: Tooltip | undefined}> {
  constructor() {
    super({tip: undefined})
  }

  show(tip: Tooltip): void {
    this.emit({tip})
  }

  hide(): void {
    if (this.state.tip) this.emit({tip: undefined})
  }
}
