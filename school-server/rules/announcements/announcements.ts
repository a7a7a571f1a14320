import {addPosts} from '../../sample/posts'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, forbidden, type Words} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Service} from '../../service/Service'
import type {Announcement} from '../../service/schema.generated'
import {notify} from '../messages/notify'
import {needsAttention} from './needsAttention'
import {
  lifeOf,
  noteChange,
  recipientsOf,
  responseSummary,
  seenStudentsCount,
  showNews,
  tellOfReply,
} from './postLife'
import {mayDecide, overseesPost, ownPostFor, postFor} from './postRights'
import {removePost} from './removePost'
import {seesPost} from './seesPost'
import {sendPost} from './sendPost'

export const rules: Rules = {
  computed: {
    Announcement: {
      seen_students_count: (post, school) => seenStudentsCount(school, post),
      response_summary: post => responseSummary(post),
    },
  },

  perViewer: {
    Announcement: {
      viewer_is_following: (post, {user}) => lifeOf(post).followers.has(user.id),
    },
  },

  queries: {
    announcementGet: (call, {id}) => postFor(call, id),

    announcementSentList({school, user}, {input}) {
      const {needs_attention, ...filter} = input?.filter ?? {}
      const own = school.Announcement.where({sender_user_id: user.id}).filter(matches(filter))
      return page(needs_attention ? own.filter(needsAttention) : own, input, newestFirst)
    },

    announcementSchoolList(call, {input}) {
      const sees = seesPost(call)
      const posts = call.school.Announcement.where({is_sent: true})
      return page(posts.filter(sees).filter(matches(input?.filter)), input, newestFirst)
    },

    announcementPendingList(call, {input}) {
      const {school, user} = call
      if (user.role === 'TEACHER' || user.role === 'DRIVER') throw forbidden()
      const decides = mayDecide(call)
      const pending = school.Announcement.where({approval_status: 'PENDING'})
      const {items, total} = page(pending.filter(overseesPost(call)), input, newestFirst)
      return {items: items.map(post => ({announcement: post, viewer_can_approve: decides(post)})), total}
    },
  },

  mutations: {
    announcementSeen(call, {id}) {
      const post = postFor(call, id)
      if (post.sender_user_id !== call.user.id) return post
      const {updated_at} = post
      const sender_comments_seen_at = call.service.clock.instant()
      return call.school.Announcement.change(post, {sender_comments_seen_at, updated_at})
    },

    announcementCommentFollowToggle(call, {announcement_id, follow}) {
      const {followers} = lifeOf(postFor(call, announcement_id))
      if (follow) followers.add(call.user.id)
      else followers.delete(call.user.id)
      return true
    },

    announcementHide(call, {id}) {
      const {school, user} = call
      const post = ownPostFor(call, id)
      if (!post.is_hidden) noteChange(school, post, user, 'HIDE')
      return school.Announcement.change(post, {is_hidden: true})
    },

    announcementUnhide(call, {id}) {
      const {school, user} = call
      const post = ownPostFor(call, id)
      if (post.is_hidden) noteChange(school, post, user, 'UNHIDE')
      school.Announcement.change(post, {is_hidden: false})
      if (isDue(school, post)) sendPost(school, post)
      return post
    },

    announcementDelete(call, {id}) {
      const {school, user} = call
      const post = postFor(call, id)
      if (post.sender_user_id !== user.id) throw forbidden()
      if (post.approval_status === 'APPROVED') throw agreedAlready()
      return removePost(school, post)
    },

    announcementApprove(call, {id}) {
      const {school, user, service} = call
      const post = waitingPost(school, id)
      if (!mayDecide(call)(post)) throw forbidden()
      school.Announcement.change(post, {
        approval_status: 'APPROVED',
        approved_by_user_id: user.id,
        approval_decided_at: service.clock.instant(),
      })
      if (isDue(school, post)) sendPost(school, post)
      tellOfDecision(school, post, {ar: 'تمت الموافقة على إعلانك', en: 'Your announcement was approved'})
      return post
    },

    announcementReject(call, {id, reason}) {
      const {school, user, service} = call
      const post = waitingPost(school, id)
      if (!mayDecide(call)(post)) throw forbidden()
      school.Announcement.change(post, {
        approval_status: 'REJECTED',
        rejection_reason: filled('reason', reason),
        approved_by_user_id: user.id,
        approval_decided_at: service.clock.instant(),
      })
      tellOfDecision(school, post, {ar: 'لم تتم الموافقة على إعلانك', en: 'Your announcement was rejected'})
      return post
    },
  },

  controls: {
    /** Parents open a post: the newest to the whole school unless its id is given. */
    readAsParents(service, {post_id, count = 1}: {post_id?: string; count?: number}) {
      const {school, post} = sentPost(service, post_id)
      const {readAt} = lifeOf(post)
      const others = [...recipientsOf(school, post).keys()].filter(({id}) => !readAt.has(id))
      for (const {id} of others.slice(0, count)) readAt.set(id, service.clock.instant())
      showNews(school, post)
    },

    /** A parent answers a poll, by the places of the chosen options, or gives a rating. */
    answerAsParent(service, {post_id, options = [], ...answer}: AnswerOfParent) {
      const {school, post} = sentPost(service, post_id)
      const {readAt, answers} = lifeOf(post)
      const parent = [...recipientsOf(school, post).keys()].find(({id}) => !answers.has(id))!
      const at = service.clock.instant()
      readAt.set(parent.id, at)
      const selected_option_ids = options.flatMap(place => post.poll_options[place]?.id ?? [])
      answers.set(parent.id, {...answer, selected_option_ids, at})
      showNews(school, post)
    },

    commentAsParent(service, {post_id, body = 'شكراً لكم!'}: {post_id?: string; body?: string}) {
      const {school, post} = sentPost(service, post_id)
      const [parent] = recipientsOf(school, post).keys()
      const reply = school.AnnouncementReply.add({
        announcement_id: post.id,
        sender_user_id: parent!.id,
        body,
        status: post.comments_mode === 'MODERATED' ? 'PENDING' : 'APPROVED',
      })
      tellOfReply(school, post, reply, parent!)
    },
  },

  /** Sends the posts that were written for later. */
  asTimePasses(school) {
    for (const post of school.Announcement.all) {
      if (isDue(school, post)) sendPost(school, post, post.scheduled_at ?? undefined)
    }
  },

  sample({full}, random) {
    addPosts(full, random)
  },
}

interface AnswerOfParent {
  readonly post_id?: string
  readonly options?: readonly number[]
  readonly rating?: number
  readonly note?: string
}

function sentPost({schools: [school]}: Service, id: string | undefined) {
  const {Announcement} = school!
  const newest = () => [...Announcement.where({is_sent: true, target_scope: 'ALL'})].sort(newestFirst)[0]!
  return {school: school!, post: id ? Announcement.get(id) : newest()}
}

/** Whether a post that was not sent yet is to be sent now. */
const isDue = ({service}: School, {is_sent, is_hidden, approval_status, scheduled_at}: Announcement) =>
  !is_sent &&
  !is_hidden &&
  approval_status !== 'PENDING' &&
  approval_status !== 'REJECTED' &&
  (scheduled_at ?? '') <= service.clock.instant()

/** Refuses a post on which another supervisor has decided meanwhile. */
function waitingPost({Announcement}: School, id: string) {
  const post = Announcement.get(id)
  if (post.approval_status === 'PENDING') return post
  throw conflict({
    ar: 'اتُّخذ القرار في هذا الإعلان من قبل',
    en: 'This announcement has been decided on already',
  })
}

const agreedAlready = () =>
  conflict({ar: 'لا يمكن حذف إعلان تمت الموافقة عليه', en: 'An approved announcement cannot be deleted'})

function tellOfDecision(school: School, post: Announcement, title: Words) {
  notify(school, post.sender ? [post.sender] : [], {
    title,
    body: {ar: post.title, en: post.title_en ?? post.title},
    category: 'ANNOUNCEMENT',
    entity_type: 'announcement',
    entity_id: post.id,
  })
}

/** A wanted target may stand alone in the post's one field, or among several in the other. */
const matches =
  (filter: object | null | undefined) =>
  (post: Announcement): boolean =>
    Object.entries(filter ?? {}).every(([field, wanted]) => {
      const {[field]: one, [`${field}s`]: several} = post as unknown as Record<string, unknown>
      return wanted == null || one === wanted || (Array.isArray(several) && several.includes(wanted))
    })
