import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import type {AnnouncementPendingListItems} from '#/features/announcements/operations.generated'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

/** A waiting announcement, and whether the signed-in person may decide on it. */
export interface PendingApproval extends AnnouncementPendingListItems {
  readonly id: string
}

/** The announcements that wait for approval. */
export class ApprovalsBloc extends LoadingHolder<{readonly pending: ListPage<PendingApproval>}> {
  constructor(private readonly repository = service(AnnouncementsRepository)) {
    super({pending: noPages})
    this.own(reloadOnNews(this, ['ANNOUNCEMENT'], ['pending']))
    this.own(repository.changes.listen(() => void this.reload('pending')))
  }

  loadPending(): Promise<void> {
    return this.loadPages('pending', async (offset, limit = 20) => {
      const {items, total} = await this.repository.fetchPendingAnnouncements(offset, limit)
      return {items: items.map(item => ({...item, id: item.announcement.id})), total}
    })
  }
}
