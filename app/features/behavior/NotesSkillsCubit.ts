import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {StudentPostsRepository} from '#/features/behavior/StudentPostsRepository'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The teachers' notes about one student's abilities. */
export class NotesSkillsCubit extends LoadingHolder<{readonly posts: ListPage<AnnouncementDetails>}> {
  constructor(
    private readonly repository = service(StudentPostsRepository),
    realtime = service(RealtimeService),
  ) {
    super({posts: noPages})
    this.own(realtime.notifications.listen(this.reloader('posts')))
  }

  loadNotes(studentUserId: string) {
    return this.load('posts', () => this.repository.listNotesSkillsPosts(studentUserId))
  }
}
