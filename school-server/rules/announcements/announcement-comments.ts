import {attach} from '../../service/attach'
import type {Call} from '../../service/Call'
import {by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, forbidden, invalid} from '../../service/refusals'
import type {Announcement, AnnouncementReply, ReplyStatus} from '../../service/schema.generated'
import {showNews, tellOfReply} from './postLife'
import {moderatedPostFor, postFor} from './postRights'

export const rules: Rules = {
  computed: {
    Announcement: {
      pending_reply_count: ({id}, {AnnouncementReply}) =>
        AnnouncementReply.count({announcement_id: id, status: 'PENDING'}),
    },
    AnnouncementReply: {
      sender_is_staff: ({sender_user_id}, {User}) => User.find(sender_user_id)?.role !== 'PARENT',
      author_comment_blocked: ({sender_user_id}, {CommentBlock}) =>
        CommentBlock.all.some(({user}) => user?.id === sender_user_id),
    },
  },

  perViewer: {
    Announcement: {reply_count: (post, call) => repliesFor(call, post).length},
    AnnouncementReply: {
      is_own: ({sender_user_id}, {user}) => sender_user_id === user.id,
    },
  },

  queries: {
    /** Comments are read from the oldest on. */
    announcementReplyList: (call, {input}) =>
      page(repliesFor(call, postFor(call, input.filter.announcement_id)), input, by('created_at')),
  },

  mutations: {
    announcementReplyCreate(call, {input}) {
      const {school, user} = call
      const {Announcement, AnnouncementReply} = school
      const {announcement_id, attachment_file_ids, ...reply} = input
      const post = postFor(call, announcement_id)
      const isOwn = post.sender_user_id === user.id
      if (user.role === 'TEACHER' && !isOwn) throw forbidden()
      const areOpen = school.settings.announcement_comments_enabled && post.comments_mode !== 'CLOSED'
      if (!areOpen || post.type === 'RATING') throw closed()
      const body = reply.body.trim()
      const files = attachment_file_ids ?? []
      if (!body && files.length === 0) throw invalid('body', {ar: 'اكتب تعليقاً', en: 'Write a comment'})
      const added = AnnouncementReply.add({
        announcement_id,
        body,
        sender_user_id: user.id,
        status: 'APPROVED',
        attachments: attach(school, files),
      })
      tellOfReply(school, post, added, user)
      if (isOwn)
        Announcement.change(post, {sender_comments_seen_at: added.created_at, updated_at: post.updated_at})
      return added
    },

    announcementReplyApprove: (call, {id}) => moderate(call, id, 'APPROVED'),
    announcementReplyHide: (call, {id}) => moderate(call, id, 'HIDDEN'),
    announcementReplyUnhide: (call, {id}) => moderate(call, id, 'APPROVED'),

    announcementReplyReport(call, {input}) {
      const {school, user} = call
      const reply = school.AnnouncementReply.get(input.reply_id)
      const post = postFor(call, reply.announcement_id)
      school.AnnouncementReply.change(reply, {
        report_count: reply.report_count + 1,
        report_reasons: [...new Set([...reply.report_reasons, input.reason])],
      })
      showNews(school, post, user)
      return reply
    },

    announcementReplyReportDismiss(call, {id}) {
      const {school, user} = call
      const reply = school.AnnouncementReply.get(id)
      const post = moderatedPostFor(call, reply.announcement_id)
      school.AnnouncementReply.change(reply, {report_count: 0, report_reasons: []})
      showNews(school, post, user)
      return reply
    },
  },
}

/** Hidden and waiting comments are only for their writers, the post's author and supervisors. */
function repliesFor({school, user}: Call, {id, sender_user_id}: Announcement): readonly AnnouncementReply[] {
  const decides = sender_user_id === user.id || user.role.endsWith('SUPERVISOR')
  return school.AnnouncementReply.where({announcement_id: id}).filter(
    reply => decides || reply.status === 'APPROVED' || reply.sender_user_id === user.id,
  )
}

function moderate(call: Call, id: string, status: ReplyStatus) {
  const {school, user, service} = call
  const reply = school.AnnouncementReply.get(id)
  const post = moderatedPostFor(call, reply.announcement_id)
  school.AnnouncementReply.change(reply, {
    status,
    moderated_by_user_id: user.id,
    moderated_at: service.clock.instant(),
  })
  showNews(school, post, user)
  return reply
}

const closed = () =>
  conflict({ar: 'التعليقات مغلقة على هذا الإعلان', en: 'Comments on this announcement are closed'})
