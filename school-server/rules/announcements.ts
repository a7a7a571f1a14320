import type {Call} from '../Call'
import {newestFirst, page} from '../lists'
import {needsAttention} from '../needsAttention'
import {notify} from '../notify'
import type {Rules} from '../Rules'
import {forbidden, notFound} from '../refusals'
import type {School} from '../School'
import {addPhoto} from '../sample/addPhoto'
import {addPost} from '../sample/addPost'
import type {Random} from '../sample/Random'
import type {Announcement, SchoolNotificationType} from '../schema.generated'
import {seesPost} from '../seesPost'

export const rules: Rules = {
  computed: {
    Announcement: {
      reply_count: ({id}, {AnnouncementReply}) => AnnouncementReply.count({announcement_id: id}),
      pending_reply_count: ({id}, {AnnouncementReply}) =>
        AnnouncementReply.count({announcement_id: id, status: 'PENDING'}),
    },
  },

  queries: {
    announcementGet(call, {id}) {
      const post = call.school.Announcement.get(id)
      if (!seesPost(call)(post) && !mayApprove(call)) throw notFound()
      return post
    },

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

    announcementPendingList({school, user}, {input}) {
      if (user.role === 'TEACHER' || user.role === 'DRIVER') throw forbidden()
      const pending = school.Announcement.where({approval_status: 'PENDING'})
      const {items, total} = page(pending, input, newestFirst)
      const seen = (announcement: Announcement) => ({
        announcement,
        viewer_can_approve: announcement.sender_user_id !== user.id,
      })
      return {items: items.map(seen), total}
    },
  },

  controls: {
    /** A parent comments on the newest post. */
    commentAsParent({schools: [school]}, {body = 'شكراً لكم!'}: {body?: string}) {
      const {Announcement, AnnouncementReply, User} = school!
      const post = [...Announcement.where({is_sent: true})].sort(newestFirst)[0]!
      const parent = User.where({role: 'PARENT'})[0]!
      const reply = AnnouncementReply.add({
        announcement_id: post.id,
        sender_user_id: parent.id,
        body,
        status: post.comments_mode === 'MODERATED' ? 'PENDING' : 'APPROVED',
      })
      Announcement.change(post, {last_reply_at: reply.created_at, last_activity_at: reply.created_at})
      notify(school!, [post.sender!], {
        title: {ar: `تعليق جديد على «${post.title}»`, en: `New comment on “${post.title_en ?? post.title}”`},
        body: {ar: body, en: body},
        category: 'ANNOUNCEMENT',
        entity_type: 'announcement',
        entity_id: post.id,
        sender: parent,
      })
    },
  },

  /** Sends the posts that were written for later. */
  asTimePasses({Announcement, service}) {
    for (const post of Announcement.where({is_sent: false})) {
      const {scheduled_at: sent_at, approval_status} = post
      const isHeldBack = approval_status === 'PENDING' || approval_status === 'REJECTED'
      if (!sent_at || isHeldBack || sent_at > service.clock.instant()) continue
      Announcement.change(post, {is_sent: true, sent_at, last_activity_at: sent_at})
    }
  },

  sample({full}, random) {
    const [owner] = full.User.all
    const teachers = full.User.where({role: 'TEACHER'})
    for (const [index, [type, title, title_en, body]] of posts.entries()) {
      const daysAgo = index * 4 + random.below(3)
      const post = addPost(full, {
        type,
        title,
        title_en,
        body,
        sender_user_id: owner!.id,
        sent_at: instant(full, daysAgo),
      })
      addPhotos(full, random, post, index % 2 === 0 ? 9 : 2)
    }
    const tomorrow = addPost(full, {
      type: 'TRIP',
      title: 'زيارة المتحف الوطني',
      body: 'ننطلق غداً من باحة المدرسة.',
      sender_user_id: owner!.id,
      scheduled_at: instant(full, -1),
    })
    addPhotos(full, random, tomorrow, 1)
    for (const {id} of teachers.slice(0, 3)) {
      addPost(full, {
        type: 'HOMEWORK',
        title: 'واجب الرياضيات',
        body: 'حل تمارين الصفحة 42 في الدفتر.',
        sender_user_id: id,
        approval_status: 'PENDING',
      })
    }
  },
}

const mayApprove = ({user}: Call) => user.role === 'GENERAL_SUPERVISOR' || user.role === 'SUPERVISOR'

/** A target may stand alone or among several. */
const matches =
  (filter: object | null | undefined) =>
  (post: Announcement): boolean =>
    Object.entries(filter ?? {}).every(([field, wanted]) => {
      const {[field]: one, [`${field}s`]: several} = post as unknown as Record<string, unknown>
      return wanted == null || one === wanted || (Array.isArray(several) && several.includes(wanted))
    })

const posts: readonly [SchoolNotificationType, title: string, title_en: string, body: string][] = [
  ['ACTIVITY', 'يوم الزراعة', 'Planting day', 'زرع طلابنا خمسين شجرة في حديقة المدرسة.'],
  ['GENERAL', 'مواعيد الدوام', 'School hours', '\u2063يبدأ الدوام عند *الثامنة* صباحاً.'],
  ['EVENT', 'معرض العلوم', 'Science fair', 'شاركت صفوف المرحلة الإعدادية بثلاثين تجربة.'],
  ['MEETING', 'اجتماع أولياء الأمور', 'Parents’ meeting', 'ننتظركم في قاعة المسرح.'],
  ['TRIP', 'رحلة إلى قلعة دمشق', 'Trip to the citadel', 'يوم جميل بين الحجارة والحكايات.'],
  ['GENERAL', 'توزيع الكتب', 'New books', 'تُوزَّع كتب الفصل الثاني هذا الأسبوع.'],
  ['ACTIVITY', 'بطولة كرة القدم', 'Football cup', 'مبروك لفريق الصف التاسع.'],
  ['REMINDER', 'ملابس الشتاء', 'Winter coats', 'يرجى كتابة اسم الطالب على معطفه.'],
  ['EVENT', 'حفل اللغة العربية', 'An evening of Arabic', 'قصائد ومسرحيات من إعداد الطلاب.'],
  ['GENERAL', 'مكتبة المدرسة', 'The school library', 'المكتبة مفتوحة في الفرصة كل يوم.'],
  ['ACTIVITY', 'ورشة الرسم', 'Painting workshop', 'لوحات الصفوف الأولى تزيّن الممرات.'],
  ['GENERAL', 'أهلاً بالعام الجديد', 'Welcome to the new year', 'نتمنى لطلابنا عاماً سعيداً.'],
  ['EVENT', 'يوم التراث', 'Heritage day', 'أزياء وأطباق من كل المحافظات.'],
]

function addPhotos(school: School, random: Random, post: Announcement, count: number) {
  const attachments = Array.from({length: count}, (_, index) =>
    school.AnnouncementAttachment.add({
      file_id: addPhoto(school, random.below(10_000)),
      sort_order: index + 1,
      in_gallery: true,
    }),
  )
  school.Announcement.change(post, {attachments})
}

const instant = ({service}: School, daysAgo: number) => service.clock.inSeconds(-daysAgo * 24 * 60 * 60)
