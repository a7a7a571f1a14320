import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {AnnouncementRepository} from '#/features/announcements/AnnouncementRepository'
import {
  type AnnouncementListFilter,
  schoolFilterOf,
  sentFilterOf,
} from '#/features/announcements/announcementListFilter'
import {reloadOnNews} from '#/features/notifications/reloadOnNews'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface Announcements {
  /** What the signed-in person wrote. */
  readonly sent: ListPage<AnnouncementDetails>
  readonly school: ListPage<AnnouncementDetails>
}

/** The lists of announcements, and what can be done with one from there. */
export class AnnouncementsBloc extends LoadingHolder<Announcements> {
  constructor(private readonly repository = service(AnnouncementRepository)) {
    super({sent: noPages, school: noPages})
    this.own(reloadOnNews(this, ['ANNOUNCEMENT'], ['sent', 'school']))
    this.own(repository.changes.listen(() => void this.reloadAll()))
  }

  loadSent(chosen: AnnouncementListFilter): Promise<void> {
    const filter = sentFilterOf(chosen)
    return this.loadPages('sent', offset => this.repository.listSent(filter, offset), JSON.stringify(filter))
  }

  loadSchool(chosen: AnnouncementListFilter): Promise<void> {
    const filter = schoolFilterOf(chosen)
    const request = (offset: number) => this.repository.listOfSchool(filter, offset)
    return this.loadPages('school', request, JSON.stringify(filter))
  }

  reloadAll() {
    return Promise.all([this.reload('sent'), this.reload('school')])
  }

  setHidden(id: string, isHidden: boolean) {
    return this.change(() =>
      isHidden ? this.repository.hideAnnouncement(id) : this.repository.unhideAnnouncement(id),
    )
  }

  deleteAnnouncement(id: string) {
    return this.change(() => this.repository.deleteAnnouncement(id))
  }
}
