import {addPost} from '../../sample/addPost'
import type {Call} from '../../service/Call'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven, forbidden, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Announcement, SchoolNotificationType} from '../../service/schema.generated'
import {subjectsOf} from '../academic/teaching'
import {notify} from '../messages/notify'
import {permissionsOf} from '../people/permissionsOf'
import {scopeOf, studentScopeOf} from '../people/scope'
import {audienceOf, idsOf, type Targets} from './postAudience'
import {keepHistory, noteChange, recipientsOf, showNews} from './postLife'
import {mayDecide, maySend, moderatedPostFor, requireRightToWrite} from './postRights'
import {seesPost} from './seesPost'
import {sendPost} from './sendPost'

export const rules: Rules = {
  computed: {
    Announcement: {
      audience_students_count: (post, school) => audienceOf(school, post).length,
    },
  },

  queries: {
    announcementAudiencePreview(call, {input}) {
      return {
        student_count: audienceOf(call.school, input).length,
        parent_count: recipientsOf(call.school, input).size,
        requires_approval: needsApproval(call, input),
      }
    },

    announcementOnThisDay(call, {input: {month, day}}) {
      const {school, user} = call
      const today = `-${String(month).padStart(2, '0')}-${String(day).padStart(2, '0')}`
      const sent = school.Announcement.where({sender_user_id: user.role === 'TEACHER' ? user.id : null})
      const ofDay = sent.filter(({sent_at}) => {
        const sentOn = sent_at && school.dayOf(sent_at)
        return !!sentOn && sentOn.endsWith(today) && sentOn.slice(0, 4) < school.today.slice(0, 4)
      })
      return ofDay.filter(seesPost(call))
    },
  },

  mutations: {
    announcementCreate(call, {input}) {
      requireRightToWrite(call)
      const {school, user} = call
      const {Announcement} = school
      checkType(call, input)
      checkTargets(call, input)
      const post = Announcement.add({
        ...input,
        title: filled('title', input.title),
        comments_mode: input.comments_mode ?? 'OPEN',
        visible_to_parents: input.visible_to_parents ?? true,
        is_achievement: input.is_achievement ?? false,
        in_events: input.in_events ?? false,
        scheduled_at: laterInstant(school, input.scheduled_at),
        poll_options: pollOptions(school, input.poll_options),
        attachments: attachments(school, input.attachment_file_ids ?? [], input.gallery_file_ids ?? []),
        approval_status: needsApproval(call, input) ? 'PENDING' : null,
        sender_user_id: user.id,
      })
      if (post.approval_status) askForApproval(school, post)
      else if (!post.scheduled_at) sendPost(school, post)
      return post
    },

    announcementUpdate(call, {id, ...input}) {
      const {school, user} = call
      const {Announcement} = school
      const fields = Object.keys(input)
      // Every supervisor who sees a challenge may end or resume it.
      const isEnding = fields.join() === 'challenge_is_active'
      const post = isEnding ? moderatedPostFor(call, id) : Announcement.get(id)
      const isOwn = post.sender_user_id === user.id
      const isWaiting = post.approval_status === 'PENDING'
      const isTheirs = isOwn || isEnding || user.role === 'GENERAL_SUPERVISOR'
      if (!isTheirs && !(isWaiting && mayDecide(call)(post))) throw forbidden()
      const isRewritten = fields.some(field => !alwaysOpen.includes(field))
      if (isRewritten) requireRightToWrite(call)
      // A supervisor may have approved the announcement while its form was open.
      const isAgreed = user.role === 'TEACHER' && !isWaiting && post.approval_status !== 'REJECTED'
      if (isAgreed && isRewritten) throw settled()
      const {target_scope} = input
      if ((target_scope || input.poll_options) && !isWaiting) throw settled()
      if (input.type && input.type !== post.type)
        checkType(call, {type: input.type, custom_post_type_id: input.custom_post_type_id ?? null})
      if (target_scope) checkTargets(call, {...input, target_scope})
      const {attachment_file_ids: files, gallery_file_ids: gallery} = input
      const noteWhatChanged = keepHistory(school, post, user)
      Announcement.change(post, {
        // Another type does not keep the fields of the old one.
        ...(input.type && input.type !== post.type && noKind),
        ...input,
        // A new audience replaces the old one, which may stand in other fields.
        ...(target_scope && {...noTargets, ...targetsIn(input)}),
        title: filledIfGiven('title', input.title),
        // A translation of the old text would now be wrong.
        ...(input.title && input.title !== post.title && {title_en: null}),
        ...(input.body != null && input.body !== post.body && {body_en: null}),
        ...(input.clear_due_date && {due_date: null}),
        ...(input.clear_start_time && {start_time: null}),
        ...(input.clear_end_time && {end_time: null}),
        ...(input.clear_location && {location: null}),
        ...(input.clear_assessment && {assessment_id: null}),
        ...(input.clear_custom_post_subtype && {custom_post_subtype_id: null}),
        ...(input.clear_challenge_reward && {challenge_reward: null}),
        scheduled_at: laterInstant(school, input.scheduled_at) ?? undefined,
        poll_options: input.poll_options ? pollOptions(school, input.poll_options) : undefined,
        attachments:
          files || gallery
            ? attachments(
                school,
                files ?? post.attachments.map(({file_id}) => file_id),
                gallery ?? post.attachments.flatMap(({file_id, in_gallery}) => (in_gallery ? file_id : [])),
              )
            : undefined,
      })
      noteWhatChanged()
      if (input.resend_notification && post.is_sent && !post.is_hidden) {
        noteChange(school, post, user, 'RESEND', {recipients: recipientsOf(school, post).size})
      }
      // A rejected announcement waits for approval again once its author has changed it.
      if (isOwn && post.approval_status === 'REJECTED') {
        Announcement.change(post, {approval_status: 'PENDING', rejection_reason: null})
        askForApproval(school, post)
      }
      showNews(school, post, user)
      return post
    },
  },

  /** Posts of earlier years, sent on this very day. */
  sample({full}) {
    const [owner] = full.User.all
    const [year, ...day] = full.today.split('-')
    for (const [index, text] of earlierPosts.entries()) {
      const sent_at = `${Number(year) - index - 1}-${day.join('-')}T08:00:00.000Z`
      addPost(full, {
        type: index === 0 ? 'TRIP' : 'GENERAL',
        ...text,
        due_date: sent_at.slice(0, 10),
        sender_user_id: owner!.id,
        sent_at,
      })
    }
  },
}

const earlierPosts = [
  {
    title: 'رحلة إلى الغابة',
    title_en: 'Trip to the forest',
    body: '\u2063ننطلق *الساعة الثامنة* من باحة المدرسة.',
    body_en: '\u2063We leave the schoolyard at *eight o’clock*.',
  },
  {
    title: 'تحديث أرقام التواصل',
    title_en: 'Your phone numbers',
    body: 'يرجى التأكد من أرقام هواتفكم لدى الإدارة.',
    body_en: 'Please make sure that the office has your right phone numbers.',
  },
] as const

const levels = {ALL: 1, SUPERVISORS: 2, GENERAL_SUPERVISORS: 3}
const levelOf: Readonly<Record<string, number>> = {SUPERVISOR: 2, GENERAL_SUPERVISOR: 3}

interface Kind {
  readonly type: SchoolNotificationType
  readonly custom_post_type_id?: string | null
}

/** Refuses a type that the school has switched off, or that is not for the caller's role. */
function checkType({school, user}: Call, {type, custom_post_type_id}: Kind) {
  const [setting] = school.PostTypeSetting.where({type})
  const isOff = setting && (!setting.enabled || levels[setting.audience] > (levelOf[user.role] ?? 1))
  const isCustomOff = type === 'CUSTOM' && !school.SchoolPostType.find(custom_post_type_id)?.is_active
  if (isOff || isCustomOff) {
    throw invalid('type', {
      ar: 'لا يمكنك كتابة إعلان من هذا النوع',
      en: 'You cannot write this kind of announcement',
    })
  }
}

/** Teachers write to students whom they teach, and about a subject of theirs to all of its students. */
function checkTargets(call: Call, to: Targets) {
  const {school, user} = call
  const students = audienceOf(school, to)
  if (to.target_scope !== 'ALL' && students.length === 0) {
    throw invalid('target_scope', {ar: 'اختر من يصلهم الإعلان', en: 'Choose who it is for'})
  }
  if (user.role !== 'TEACHER') return
  const subjects = school.Subject.these(idsOf(to.target_subject_id, to.target_subject_ids))
  const isOwn =
    to.target_scope === 'SUBJECT'
      ? subjects.every(subject => subjectsOf(call)(subject))
      : students.every(studentScopeOf(call))
  if (!isOwn) throw forbidden()
}

/**
 * Teachers may write to one section or single students on their own, supervisors to all students of theirs. Those whose
 * role does not let them send write to nobody on their own.
 */
const needsApproval = (call: Call, to: Targets) =>
  !maySend(call) ||
  (call.user.role === 'TEACHER'
    ? to.target_scope === 'SUBJECT' || idsOf(to.target_section_id, to.target_section_ids).length > 1
    : !audienceOf(call.school, to).every(scopeOf(call)))

function askForApproval(school: School, post: Announcement) {
  const people = school.User.all.filter(user =>
    mayDecide({school, user, permissions: permissionsOf(school, user)})(post),
  )
  notify(school, people, {
    title: {ar: 'إعلان بانتظار الموافقة', en: 'Announcement awaiting approval'},
    body: {ar: post.title, en: post.title_en ?? post.title},
    category: 'ANNOUNCEMENT',
    entity_type: 'announcement_approval',
    entity_id: post.id,
    ...(post.sender && {sender: post.sender}),
  })
}

/** Refuses a time that has passed, and one without a time zone, since nobody knows which instant is meant. */
function laterInstant({service}: School, text: string | null | undefined): string | null {
  if (!text) return null
  if (!/(Z|[+-]\d\d:\d\d)$/.test(text) || Number.isNaN(Date.parse(text))) {
    throw invalid('scheduled_at', {ar: 'موعد الإرسال غير صحيح', en: 'The time to send it is not valid'})
  }
  const instant = new Date(text).toISOString()
  if (instant > service.clock.instant()) return instant
  throw invalid('scheduled_at', {ar: 'مضى موعد الإرسال', en: 'That time has already passed'})
}

const pollOptions = ({PollOption}: School, labels: readonly string[] | null | undefined) =>
  (labels ?? []).map((label, index) =>
    PollOption.add({label: filled('poll_options', label), sort_order: index}),
  )

const attachments = (
  {AnnouncementAttachment, File}: School,
  files: readonly string[],
  gallery: readonly string[],
) =>
  files.map((id, index) =>
    AnnouncementAttachment.add({
      file_id: File.get(id).id,
      sort_order: index + 1,
      in_gallery: gallery.includes(id),
    }),
  )

/** What its author may always change, whatever has become of the announcement and of the author's role. */
const alwaysOpen = ['comments_mode', 'challenge_is_active']

const noKind = {custom_post_type_id: null, custom_post_subtype_id: null, behavior_kind: null}

const noTargets = {
  target_grade_id: null,
  target_grade_ids: null,
  target_section_id: null,
  target_section_ids: null,
  target_student_user_id: null,
  target_student_user_ids: null,
  target_subject_id: null,
  target_subject_ids: null,
}

const targetsIn = (input: object) =>
  Object.fromEntries(Object.entries(input).filter(([field]) => field in noTargets))

const settled = () =>
  conflict({
    ar: 'لا يمكن تغيير ذلك بعد إرسال الإعلان أو الموافقة عليه.',
    en: 'This cannot be changed once the announcement was sent or approved.',
  })
