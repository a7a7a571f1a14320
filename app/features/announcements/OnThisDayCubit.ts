import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The school's announcements of this day in earlier years. */
export class OnThisDayCubit extends LoadingHolder<{readonly posts: readonly AnnouncementDetails[]}> {
  constructor(private readonly repository = service(AnnouncementsRepository)) {
    super({posts: []})
  }

  loadPosts(today: Date): Promise<void> {
    return this.load('posts', () => this.repository.listOnThisDay(today))
  }
}
