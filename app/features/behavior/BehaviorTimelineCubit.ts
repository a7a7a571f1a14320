import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import type {StudentBehaviorSummary} from '#/features/behavior/operations.generated'
import {StudentPostsRepository} from '#/features/behavior/StudentPostsRepository'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface BehaviorTimelineState {
  readonly posts: ListPage<AnnouncementDetails>
  readonly counts: StudentBehaviorSummary | undefined
}

/** The notes about one student's behaviour, and the numbers of good and bad ones. */
export class BehaviorTimelineCubit extends LoadingHolder<BehaviorTimelineState> {
  constructor(
    private readonly repository = service(StudentPostsRepository),
    realtime = service(RealtimeService),
  ) {
    super({posts: noPages, counts: undefined})
    this.own(realtime.notifications.listen(this.reloader('posts', 'counts')))
  }

  loadTimeline(studentUserId: string) {
    return Promise.all([
      this.load('posts', () => this.repository.listBehaviorPosts(studentUserId)),
      this.load('counts', () => this.repository.loadStudentBehaviorCounts(studentUserId)),
    ])
  }
}
