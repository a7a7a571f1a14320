import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import type {
  AnnouncementAudiencePreview,
  AnnouncementRevisionListItems,
} from '#/features/announcements/operations.generated'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {AppException} from '#/session/AppException'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {LoadingHolder} from '#/state/LoadingHolder'

interface ApprovalReviewState {
  readonly post: AnnouncementDetails | undefined
  /** Whom it would reach. */
  readonly audience: AnnouncementAudiencePreview | undefined
  readonly revisions: readonly AnnouncementRevisionListItems[]
}

/** One announcement that waits, with what one has to know to decide on it. */
export class ApprovalReviewCubit extends LoadingHolder<ApprovalReviewState> {
  #id = ''

  constructor(private readonly repository = service(AnnouncementsRepository)) {
    super({post: undefined, audience: undefined, revisions: []})
    this.own(reloadOnNews(this, ['ANNOUNCEMENT'], ['post']))
  }

  /** What is known of it already is shown at once; it may have been changed or decided on since. */
  async loadPost(id: string, known?: AnnouncementDetails): Promise<void> {
    this.#id = id
    if (known) await this.load('post', async () => known, id)
    await this.load('post', () => this.repository.getAnnouncement(id), id)
  }

  loadAudience(post: AnnouncementDetails): Promise<void> {
    return this.load('audience', () => this.repository.audiencePreview(post))
  }

  loadRevisions(id: string): Promise<void> {
    return this.load('revisions', () => this.repository.loadAnnouncementRevisions(id), id)
  }

  /** Parents get what was read here, and not what somebody has made of it meanwhile. */
  approve() {
    const read = this.state.post
    return this.#decide(async () => {
      const post = await this.repository.getAnnouncement(this.#id)
      if (post.approval_status === 'PENDING' && post.updated_at !== read?.updated_at) {
        throw new AppException(translate('notif.approval.changedMeanwhile'))
      }
      await this.repository.approveAnnouncement(this.#id)
    })
  }

  reject(reason: string) {
    return this.#decide(() => this.repository.rejectAnnouncement(this.#id, reason.trim()))
  }

  /** Who comes second is told so, and sees what the first has decided. */
  #decide(save: () => Promise<unknown>) {
    return this.change(async () => {
      try {
        await save()
      } catch (error) {
        void this.reload('post')
        throw error
      }
    })
  }
}
