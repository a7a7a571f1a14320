import type {School} from '../../service/School'
import type {
  Announcement,
  AnnouncementAuditEntry,
  AnnouncementReply,
  AnnouncementRevision,
  StudentProfile,
  User,
} from '../../service/schema.generated'
import {notify} from '../messages/notify'
import {audienceOf, type Targets} from './postAudience'

/** A parent's answer to a poll or a rating. */
export interface ParentAnswer {
  readonly at: string
  readonly rating?: number | undefined
  readonly note?: string | undefined
  readonly selected_option_ids?: readonly string[] | undefined
}

/** Data about a post for which the schema has no records. */
interface PostLife {
  /** When each parent read it. */
  readonly readAt: Map<string, string>
  readonly answers: Map<string, ParentAnswer>
  /** The staff who are told of new comments. */
  readonly followers: Set<string>
  /** The original comes first; empty until the post is changed. */
  readonly revisions: AnnouncementRevision[]
  readonly changes: AnnouncementAuditEntry[]
  seen: {readonly readers: number; readonly audience: number; readonly students: number}
}

const lives = new WeakMap<object, PostLife>()

export function lifeOf(post: Announcement): PostLife {
  const life = lives.get(post) ?? {
    readAt: new Map(),
    answers: new Map(),
    followers: new Set(),
    revisions: [],
    changes: [],
    seen: {readers: 0, audience: 0, students: 0},
  }
  lives.set(post, life)
  return life
}

const parentIdsOf = (school: School, {user_id}: StudentProfile) =>
  school.ParentStudent.where({student_user_id: user_id}).map(({parent_user_id}) => parent_user_id)

/** A student has seen a post when one of the parents has. */
export function seenStudentsCount(school: School, post: Announcement): number {
  const life = lifeOf(post)
  const {readAt, seen} = life
  const audience = audienceOf(school, post)
  if (seen.readers !== readAt.size || seen.audience !== audience.length) {
    const hasSeen = (student: StudentProfile) => parentIdsOf(school, student).some(id => readAt.has(id))
    const students = audience.filter(hasSeen).length
    life.seen = {readers: readAt.size, audience: audience.length, students}
  }
  return life.seen.students
}

/** The parents who get a post, each with those of their children whom the post is for. */
export function recipientsOf(
  school: School,
  post: Targets,
  students = audienceOf(school, post),
): ReadonlyMap<User, readonly User[]> {
  const recipients = new Map<User, User[]>()
  for (const student of students) {
    for (const parent of school.User.these(parentIdsOf(school, student))) {
      const children = recipients.get(parent)
      if (children) children.push(student.user)
      else recipients.set(parent, [student.user])
    }
  }
  return recipients
}

export function responseSummary(post: Announcement) {
  if (post.type !== 'POLL' && post.type !== 'RATING') return null
  const answers = [...lifeOf(post).answers.values()]
  const ratings = answers.flatMap(({rating}) => rating ?? [])
  const sum = ratings.reduce((total, rating) => total + rating, 0)
  return {
    response_count: answers.length,
    average_rating: ratings.length > 0 ? Math.round((100 * sum) / ratings.length) / 100 : null,
    option_counts: post.poll_options.map(({id, label}) => ({
      option_id: id,
      label,
      count: answers.filter(answer => answer.selected_option_ids?.includes(id)).length,
    })),
  }
}

/** The staff who hear of comments on a post: its author, its approver and its followers. */
export function staffConcerned({User}: School, post: Announcement, except?: User): readonly User[] {
  // When the author has left, the general supervisors hear of comments instead.
  const heads = User.find(post.sender_user_id) ? [] : User.where({role: 'GENERAL_SUPERVISOR'})
  const ids = new Set([
    post.sender_user_id,
    post.approved_by_user_id,
    ...lifeOf(post).followers,
    ...heads.map(({id}) => id),
  ])
  return User.these([...ids].flatMap(id => id ?? [])).filter(({id}) => id !== except?.id)
}

/** Tells the staff of a comment. It leaves `updated_at` alone: the post itself did not change. */
export function tellOfReply(
  school: School,
  post: Announcement,
  {body, created_at}: AnnouncementReply,
  sender: User,
) {
  const {id, title, title_en, updated_at} = post
  const activity = {last_reply_at: created_at, last_activity_at: created_at, updated_at}
  school.Announcement.change(school.Announcement.get(id), activity)
  notify(school, staffConcerned(school, post, sender), {
    title: {ar: `تعليق جديد على «${title}»`, en: `New comment on “${title_en ?? title}”`},
    body: {ar: body, en: body},
    category: 'ANNOUNCEMENT',
    entity_type: 'announcement',
    entity_id: id,
    sender,
  })
}

/** Lets open programs load the post again, without a notice. */
export function showNews(school: School, post: Announcement, except?: User) {
  for (const {id} of staffConcerned(school, post, except)) {
    school.service.streams.send(`user ${id}`, {type: 'NOTIFICATION_NEW'})
  }
}

type Versioned = Pick<Announcement, 'title' | 'body' | 'type' | 'comments_mode' | 'attachments'>

/** Remembers a post before it is changed. The returned function then notes the differences. */
export function keepHistory(school: School, post: Announcement, editor: User): () => void {
  const {title, body, type, comments_mode, attachments, is_sent}: Versioned & {is_sent: boolean} = post
  const now = school.service.clock.instant()
  const version = (edited_at: string, by: User | null): AnnouncementRevision => ({
    id: school.service.newId('AnnouncementRevision'),
    title: post.title,
    body: post.body,
    edited_at,
    editor: by,
  })
  const {revisions} = lifeOf(post)
  const original = version(post.created_at, post.sender)
  return () => {
    const isRewritten = post.title !== title || post.body !== body
    if (!is_sent) {
      if (isRewritten && revisions.length === 0) revisions.push(original)
      if (isRewritten) revisions.push(version(now, editor))
      return
    }
    const note = (action: AnnouncementAuditEntry['action'], details: object | null = null) =>
      noteChange(school, post, editor, action, details)
    if (isRewritten) note('CONTENT_EDIT')
    if (post.type !== type) note('TYPE_EDIT', {from: type, to: post.type})
    if (post.comments_mode !== comments_mode)
      note('COMMENTS_MODE', {from: comments_mode, to: post.comments_mode})
    const files = (of: Announcement['attachments']) => new Set(of.map(({file_id}) => file_id))
    const [before, after] = [files(attachments), files(post.attachments)]
    const added = [...after].filter(id => !before.has(id)).length
    const removed = [...before].filter(id => !after.has(id)).length
    if (added + removed > 0) note('ATTACHMENTS_EDIT', {added, removed})
  }
}

/** Adds an entry to the log of a sent post. */
export function noteChange(
  school: School,
  post: Announcement,
  actor: User,
  action: AnnouncementAuditEntry['action'],
  details: object | null = null,
  created_at = school.service.clock.instant(),
) {
  lifeOf(post).changes.push({
    id: school.service.newId('AnnouncementAuditEntry'),
    action,
    details,
    actor,
    created_at,
  })
}
