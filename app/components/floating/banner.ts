import {LogoutHooks} from '#/session/LogoutHooks'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

export interface Banner {
  readonly title: string
  readonly body?: string | undefined
  /** Where a tap leads. */
  readonly onPress: () => void
}

/** The one piece of news at the head of the screen; a newer one takes its place at once. */
export class BannerCubit extends StateHolder<{readonly banner: Banner | undefined}> {
  constructor() {
    super({banner: undefined})
    // What is news to one user is none of the next one's business.
    service(LogoutHooks).add(() => this.emit({banner: undefined}))
  }

  show(banner: Banner): void {
    this.emit({banner})
  }

  dismiss(banner: Banner): void {
    if (this.state.banner === banner) this.emit({banner: undefined})
  }
}

export function showInAppBanner(banner: Banner): void {
  service(BannerCubit).show(banner)
}
