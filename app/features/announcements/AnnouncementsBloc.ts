/*
 * Holds two paged lists, the user's own announcements and the school's, and carries out hiding and
 * deleting for their rows. Each load turns the chosen filter into the one for its list, and the
 * filter last asked for decides between reloading and starting the pages anew. News about
 * announcements and changes reported by the repository refresh both lists too.
 */
import {showAppSnackbar} from '#/components/floating/snackbar'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {
  type AnnouncementListFilter,
  schoolFilterOf,
  sentFilterOf,
} from '#/features/announcements/announcementListFilter'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface AnnouncementsState {
  /** The signed-in person's own announcements. */
  readonly sent: ListPage<AnnouncementDetails>
  readonly school: ListPage<AnnouncementDetails>
}

/** The lists of announcements, with the actions of their rows. */
export class AnnouncementsBloc extends LoadingHolder<AnnouncementsState> {
  /**
   * The filter last asked for in each list, as JSON text; a list not loaded yet has no entry.
   */
  readonly #asked = new Map<keyof AnnouncementsState, string>()

  constructor(private readonly repository = service(AnnouncementsRepository)) {
    super({sent: noPages, school: noPages})
    this.own(reloadOnNews(this, ['ANNOUNCEMENT'], ['sent', 'school']))
    this.own(repository.changes.listen(() => void this.reloadAll()))
  }

  loadSent(chosen: AnnouncementListFilter): Promise<void> {
    const filter = sentFilterOf(chosen)
    return this.#loadList('sent', filter, (...page) => this.repository.loadSentAnnouncements(filter, ...page))
  }

  loadSchool(chosen: AnnouncementListFilter): Promise<void> {
    const filter = schoolFilterOf(chosen)
    return this.#loadList('school', filter, (...page) =>
      this.repository.loadSchoolAnnouncements(filter, ...page),
    )
  }

  /** A list that is only loaded again keeps all of its rows, and so the user's place. */
  #loadList(
    part: keyof AnnouncementsState,
    filter: object,
    request: (offset: number, limit?: number) => Promise<ListPage<AnnouncementDetails>>,
  ): Promise<void> {
    // Text lets two separate filter objects with the same content count as one. The order of the
    // keys matters as well.
    const asked = JSON.stringify(filter)
    if (this.#asked.get(part) === asked) return this.reload(part)
    // Noted before the request starts, so a second call with the same filter becomes a reload even
    // while the first is still under way.
    this.#asked.set(part, asked)
    return this.loadPages(part, request, asked)
  }

  reloadAll() {
    return Promise.all([this.reload('sent'), this.reload('school')])
  }

  setHidden(id: string, isHidden: boolean) {
    return this.change(() =>
      isHidden ? this.repository.hideAnnouncement(id) : this.repository.unhideAnnouncement(id),
    )
  }

  /** The announcement may have gone out while its writer still read that it was for later. */
  deleteAnnouncement({id, is_sent: wasSent}: AnnouncementDetails) {
    return this.remove(async () => {
      // Compares the server's word with what the list last knew: false before and true now brings
      // the warning, while a post already known as sent is deleted without one.
      const {is_sent} = await this.repository.deleteAnnouncement(id)
      if (is_sent && !wasSent) showAppSnackbar(translate('ann.deletedTooLate'), 'warning')
    })
  }
}
