import type {ComponentType} from 'react'
import {LogoutHooks} from '#/session/LogoutHooks'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

/** A piece of news that has come in while the program is open. */
export interface News {
  readonly title: string
  readonly body?: string | undefined
  /** Where a tap leads. */
  readonly onPress: () => void
}

export interface Banner extends News {
  readonly key: number
  /** Given with the news, so that the first page need not load it. */
  readonly View: ComponentType<{banner: Banner}>
}

/** The one piece of news at the head of the screen; a newer one takes its place at once. */
export class BannerCubit extends StateHolder<{readonly banner: Banner | undefined}> {
  #nextKey = 0

  constructor() {
    super({banner: undefined})
    // News for one user must not be shown to the next one.
    service(LogoutHooks).add(() => this.emit({banner: undefined}))
  }

  show(banner: Omit<Banner, 'key'>): void {
    this.emit({banner: {...banner, key: this.#nextKey++}})
  }

  dismiss(banner: Banner): void {
    if (this.state.banner === banner) this.emit({banner: undefined})
  }
}
