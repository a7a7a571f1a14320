import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {SessionCubit} from '#/session/SessionCubit'
import {isSupervisorInContext} from '#/session/SessionState'
import {service} from '#/shell/service'
import {LoadableValueHolder} from '#/state/LoadableValueHolder'

/** How many announcements wait for the signed-in supervisor's approval. */
export class PendingApprovalsCubit extends LoadableValueHolder<number> {
  constructor(
    private readonly repository = service(AnnouncementsRepository),
    private readonly session = service(SessionCubit),
  ) {
    super()
    // Each new alert may be an announcement that waits.
    this.own(service(BadgeCountsCubit).alerted.listen(this.whenSeen(() => void this.reload())))
  }

  protected async load(): Promise<number> {
    if (!isSupervisorInContext(this.session.state)) return 0
    const {items} = await this.repository.fetchPendingAnnouncements()
    return items.filter(item => item.viewer_can_approve).length
  }
}
