import type {HomePositiveFields} from '#/features/behavior/fragments.generated'
import {StudentPostsRepository} from '#/features/behavior/StudentPostsRepository'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** A parent's report of something good that the child did at home. */
export type HomePositiveEntry = HomePositiveFields

export class HomePositivesCubit extends LoadingHolder<{readonly positives: readonly HomePositiveEntry[]}> {
  constructor(
    private readonly repository = service(StudentPostsRepository),
    realtime = service(RealtimeService),
  ) {
    super({positives: []})
    this.own(realtime.notifications.listen(this.reloader('positives')))
  }

  loadPositives(studentUserId: string) {
    return this.load('positives', () => this.repository.listHomePositives(studentUserId))
  }
}
