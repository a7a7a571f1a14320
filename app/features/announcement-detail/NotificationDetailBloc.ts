import {
  AnnouncementRepliesRepository,
  type AnnouncementReply,
} from '#/features/announcement-detail/AnnouncementRepliesRepository'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {ParentHomeModulesRepository} from '#/features/parent-home/ParentHomeModulesRepository'
import type {SafetyReportChoice} from '#/features/safety/openContentReportSheet'
import {SafetyRepository} from '#/features/safety/SafetyRepository'
import {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {RealtimeService} from '#/session/RealtimeService'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'
import {oneAtATime} from '#/state/oneAtATime'

/** A comment that was sent from this page. */
interface OwnReply extends AnnouncementReply {
  /** How many comments stood above it then. */
  readonly place: number
}

interface AnnouncementCommentsState {
  readonly post: AnnouncementDetails | undefined
  readonly replies: ListPage<AnnouncementReply>
  readonly ownReplies: ListPage<OwnReply>
  /** The comment that its user has just sent, until it is in sight. */
  readonly sentReplyId: string | undefined
  /** Parents have a page for the school's achievements. */
  readonly achievementsModuleVisible: boolean
}

type Add = (create: () => Promise<AnnouncementReply>) => Promise<AnnouncementReply>

type Flag = 'is_achievement' | 'in_events'

/**
 * The comments in the page's order. Those that were sent from here stay where they appeared, also while many others
 * have yet to be loaded: somebody who misses their comment writes it once more.
 */
export function shownReplies({
  replies,
  ownReplies,
}: Pick<AnnouncementCommentsState, 'replies' | 'ownReplies'>): readonly AnnouncementReply[] {
  const shown = replies.items.filter(({id}) => ownReplies.items.every(own => own.id !== id))
  for (const own of ownReplies.items) {
    shown.splice(own.place, 0, replies.items.find(({id}) => id === own.id) ?? own)
  }
  return shown
}

/** An announcement with its comments, loaded again when parents or others answer. */
export class NotificationDetailBloc extends LoadingHolder<AnnouncementCommentsState> {
  #id = ''

  constructor(
    private readonly announcements = service(AnnouncementsRepository),
    private readonly replies = service(AnnouncementRepliesRepository),
    private readonly safety = service(SafetyRepository),
    private readonly parentHome = service(ParentHomeModulesRepository),
    realtime = service(RealtimeService),
  ) {
    super({
      post: undefined,
      replies: noPages,
      ownReplies: noPages,
      sentReplyId: undefined,
      achievementsModuleVisible: true,
    })
    // Votes and readers make no notification, so there is no category for them.
    this.own(realtime.notifications.listen(this.whenSeen(oneAtATime(() => this.refresh()))))
  }

  /** `known` is shown at once. */
  async loadNotificationDetail(id: string, known?: AnnouncementDetails): Promise<void> {
    this.#id = id
    if (known) await this.load('post', async () => known, id)
    void this.load('post', () => this.announcements.getAnnouncement(id), id)
    void this.loadPages('replies', offset => this.replies.listReplies(id, offset), id)
    void this.markSeen()
  }

  loadParentHome(): Promise<void> {
    return this.load('achievementsModuleVisible', () => this.parentHome.hasAchievements())
  }

  async refresh(): Promise<void> {
    await Promise.all([this.reload('post'), this.reload('replies')])
    const {post} = this.state
    if (post && (post.last_reply_at ?? '') > (post.sender_comments_seen_at ?? '')) await this.markSeen()
  }

  /** Never rejects: after a failure, the comments only count as new a little longer. */
  async markSeen(): Promise<void> {
    try {
      await this.announcements.markSeen(this.#id)
      void service(BadgeCountsCubit).refresh()
    } catch (error) {
      reportError(error, 'NotificationDetailBloc.seen')
    }
  }

  listOwnReplies(): Promise<readonly AnnouncementReply[]> {
    return this.replies.listOwnReplies(this.#id)
  }

  /** `add` is the form's: it looks for a comment whose answer was lost. */
  async createReply(body: string, fileIds: readonly string[], add: Add): Promise<void> {
    const input = {
      announcement_id: this.#id,
      body: body.trim(),
      ...(fileIds.length > 0 && {attachment_file_ids: fileIds}),
    }
    const reply = await this.change(() => add(() => this.replies.createReply(input)), 'post', 'replies')
    const {items, total} = this.state.ownReplies
    const own = {...reply, place: shownReplies(this.state).length}
    this.emit({sentReplyId: reply.id, ownReplies: {items: [...items, own], total: total + 1}})
  }

  noteInSight(): void {
    this.emit({sentReplyId: undefined})
  }

  approveReply(id: string) {
    return this.#runReplyAction(id, {status: 'APPROVED'}, () => this.replies.approveReply(id))
  }

  hideReply(id: string) {
    return this.#runReplyAction(id, {status: 'HIDDEN'}, () => this.replies.hideReply(id))
  }

  unhideReply(id: string) {
    return this.#runReplyAction(id, {status: 'APPROVED'}, () => this.replies.unhideReply(id))
  }

  dismissReports(id: string) {
    const change = {report_count: 0, report_reasons: []}
    return this.#runReplyAction(id, change, () => this.replies.dismissReports(id))
  }

  reportReply(id: string, choice: SafetyReportChoice) {
    return this.change(() => this.replies.reportReply(id, choice), 'replies')
  }

  /** Their other comments show that, too. */
  setAuthorBlocked(userId: string, isBlocked: boolean) {
    return this.change(() => this.safety.setCommentBlock(userId, isBlocked), 'replies')
  }

  setFollowing(isFollowing: boolean) {
    return this.change(() => this.announcements.toggleFollow(this.#id, isFollowing), 'post')
  }

  closeComments() {
    return this.#update({comments_mode: 'CLOSED'})
  }

  setFlag(flag: Flag, value: boolean) {
    return this.#update({[flag]: value})
  }

  #update(change: Partial<Pick<AnnouncementDetails, Flag | 'comments_mode'>>) {
    return this.showAndSave(
      'post',
      post => post && {...post, ...change},
      () => this.announcements.updateAnnouncement({id: this.#id, ...change}),
    )
  }

  async #runReplyAction(id: string, change: Partial<AnnouncementReply>, save: () => Promise<unknown>) {
    const apply = <Reply extends AnnouncementReply>({items, total}: ListPage<Reply>): ListPage<Reply> => ({
      items: items.map(reply => (reply.id === id ? {...reply, ...change} : reply)),
      total,
    })
    const isListed = this.state.replies.items.some(reply => reply.id === id)
    await this.showAndSave(isListed ? 'replies' : 'ownReplies', apply, save, id)
    // The number of waiting comments has changed, here and in the badges.
    void service(BadgeCountsCubit).refresh()
    await this.reload('post')
  }
}
