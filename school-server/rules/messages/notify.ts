import type {School} from '../../service/School'
import type {
  NotificationCategory,
  SchoolNotification,
  SchoolNotificationType,
  User,
} from '../../service/schema.generated'
import {isToldOf} from './notificationEvents'

interface Notice {
  readonly title: {readonly ar: string; readonly en: string}
  readonly body?: {readonly ar: string; readonly en: string}
  readonly category: NotificationCategory
  readonly type?: SchoolNotificationType
  /** The id of an earlier notice that this one replaces. */
  readonly id?: string | undefined
  /** The event as the school's settings name it; they may switch its notices off. */
  readonly event?: string
  /** The record that the notice is about. With the category it decides where a tap leads. */
  readonly entity_type?: string
  readonly entity_id?: string
  readonly target_student_user_id?: string
  readonly sender?: User
  /** An instant in the past, for the sample school. */
  readonly at?: string
}

/** Puts a notice into each person's notification centre and tells their open programs. */
export function notify(
  school: School,
  people: readonly User[],
  {title, body, event, sender, at, ...about}: Notice,
) {
  if (event && !isToldOf(school, event)) return
  const sent_at = at ?? school.service.clock.instant()
  const notification = school.SchoolNotification.add({
    type: 'GENERAL',
    ...about,
    title: title.ar,
    title_ar: title.ar,
    title_en: title.en,
    body: body?.ar ?? null,
    body_ar: body?.ar ?? null,
    body_en: body?.en ?? null,
    target_scope: 'ALL',
    route: '',
    is_sent: true,
    is_system: true,
    sent_at,
    created_at: sent_at,
    sender_user_id: sender?.id ?? null,
  })
  for (const {id} of people) {
    school.NotificationRecipient.add({
      notification_id: notification.id,
      recipient_user_id: id,
      created_at: sent_at,
    })
    school.service.streams.send(`user ${id}`, {type: 'NOTIFICATION_NEW'})
  }
}

/** Replaces today's earlier notice of the same record, for changes that happen many times a day. */
export function notifyAnew(school: School, people: readonly User[], notice: Notice & {entity_id: string}) {
  const {category, entity_id} = notice
  let id: string | undefined
  for (const earlier of school.SchoolNotification.where({category, entity_id})) {
    if (!earlier.sent_at || school.dayOf(earlier.sent_at) !== school.today) continue
    takeBack(school, earlier)
    id = earlier.id
  }
  notify(school, people, {...notice, id})
}

/** Marks the notices of a record as read: by its reader, or by everybody once somebody has answered. */
export function markNewsRead(school: School, entity_id: string, reader?: User) {
  for (const {id} of school.SchoolNotification.where({entity_id})) {
    const unread = {notification_id: id, recipient_user_id: reader?.id, is_read: false}
    for (const recipient of school.NotificationRecipient.where(unread)) markRead(school, recipient)
  }
}

export const markRead = (
  {NotificationRecipient, service}: School,
  recipient: ReturnType<School['NotificationRecipient']['get']>,
) => NotificationRecipient.change(recipient, {is_read: true, read_at: service.clock.instant()})

/** Removes the notices of a deleted record. */
export function takeBackNewsOf(school: School, entity_id: string) {
  for (const notice of school.SchoolNotification.where({entity_id})) {
    const people = school.NotificationRecipient.where({notification_id: notice.id})
    takeBack(school, notice)
    for (const {recipient_user_id} of people)
      school.service.streams.send(`user ${recipient_user_id}`, {type: 'NOTIFICATION_NEW'})
  }
}

function takeBack(school: School, notice: SchoolNotification) {
  school.NotificationRecipient.removeWhere({notification_id: notice.id})
  school.SchoolNotification.remove(school.SchoolNotification.get(notice.id))
}
