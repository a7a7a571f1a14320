import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import type {
  AnnouncementAudiencePreview,
  AnnouncementRevisionListItems,
} from '#/features/announcements/operations.generated'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {decideOnce} from '#/school/users/decideOnce'
import {AppException} from '#/session/AppException'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {equalValues} from '#/state/equalValues'
import {LoadingHolder} from '#/state/LoadingHolder'

interface ApprovalReviewState {
  readonly post: AnnouncementDetails | undefined
  /** The people whom the announcement would reach once it is approved. */
  readonly audience: AnnouncementAudiencePreview | undefined
  readonly revisions: readonly AnnouncementRevisionListItems[]
}

/** The fields that a supervisor decides on. Counts and dates change whenever somebody opens the announcement. */
function contentOf({
  updated_at,
  last_activity_at,
  last_reply_at,
  sender_comments_seen_at,
  reply_count,
  pending_reply_count,
  seen_students_count,
  audience_students_count,
  viewer_is_following,
  ...content
}: AnnouncementDetails) {
  return content
}

/** A waiting announcement, with all that a supervisor needs to decide on it. */
export class ApprovalReviewCubit extends LoadingHolder<ApprovalReviewState> {
  #id = ''

  constructor(private readonly repository = service(AnnouncementsRepository)) {
    super({post: undefined, audience: undefined, revisions: []})
    this.own(reloadOnNews(this, ['ANNOUNCEMENT'], ['post']))
  }

  /** `known` is shown at once; the announcement may have been changed or decided on since. */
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

  /** Approves the announcement as it was read here: a change that somebody has made meanwhile is not sent unseen. */
  approve() {
    const read = this.state.post
    return this.#decide('APPROVED', async () => {
      const post = await this.repository.getAnnouncement(this.#id)
      if (post.approval_status === 'PENDING' && !(read && equalValues(contentOf(post), contentOf(read)))) {
        this.emit({post})
        throw new AppException(translate('notif.approval.changedMeanwhile'))
      }
      await this.repository.approveAnnouncement(this.#id)
    })
  }

  reject(reason: string) {
    return this.#decide('REJECTED', () => this.repository.rejectAnnouncement(this.#id, reason.trim()))
  }

  #decide(decision: 'APPROVED' | 'REJECTED', save: () => Promise<unknown>) {
    const readDecision = async () => {
      void this.reload('post')
      const post = await this.latest('post')
      if (!post) return undefined
      const {approval_status: status, approved_by_user_id: by, approval_decided_at: at} = post
      return {status, by, at, text: 'notif.approval.settled'} as const
    }
    return this.change(() => decideOnce(decision, save, readDecision))
  }
}
