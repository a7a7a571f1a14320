import {newestFirst, page} from '../lists'
import {needsAttention} from '../needsAttention'
import {notify} from '../notify'
import type {Rules} from '../Rules'
import type {Words} from '../refusals'
import type {School} from '../School'
import type {Conversation, NotificationCategory, User} from '../schema.generated'

export const rules: Rules = {
  queries: {
    schoolNotificationList({school, user}, {input}) {
      const {category, is_system} = input.filter ?? {}
      const own = school.NotificationRecipient.where({recipient_user_id: user.id}).filter(
        ({notification}) =>
          (!category || notification.category === category) &&
          (is_system == null || notification.is_system === is_system),
      )
      return page(own, input, newestFirst)
    },

    notificationBadgeCounts({school, user}) {
      const conversations = school.Conversation.all.filter(({participants}) => participants.includes(user))
      const unread = (kind: Conversation['kind']) =>
        sum(conversations.filter(talk => talk.kind === kind).map(talk => unreadMessages(school, talk, user)))
      const tickets = unread('TICKET')
      const direct = unread('DIRECT')
      return {
        alerts_unread: school.NotificationRecipient.count({recipient_user_id: user.id, is_read: false}),
        announcements_unread: school.Announcement.where({sender_user_id: user.id}).filter(needsAttention)
          .length,
        messages_unread: tickets + direct,
        messages_unread_tickets: tickets,
        messages_unread_staff: direct,
      }
    },
  },

  mutations: {
    pushTokenRegister({school, user}, {input}) {
      const known = school.PushToken.all.find(({token}) => token === input.token)
      return known ?? school.PushToken.add({...input, user_id: user.id})
    },

    pushTokenDelete({school}, {token}) {
      school.PushToken.removeWhere({token})
      return true
    },
  },

  /** Those who run the school have not read for a week: more notices than a badge can show. */
  sample({full}) {
    const heads = full.User.where({role: 'GENERAL_SUPERVISOR'})
    const tell = (category: NotificationCategory, words: Words, student: User, date: string) => {
      const name = `${student.first_name} ${student.last_name}`
      const title = {ar: `${words.ar}: ${name}`, en: `${words.en}: ${name}`}
      notify(full, heads, {title, category, entity_id: student.id, at: `${date}T06:00:00.000Z`})
    }
    for (const {tuition_plan, payment_date} of full.TuitionPayment.all.slice(0, 20)) {
      tell('FEES', {ar: 'دفعة من القسط', en: 'Tuition payment'}, tuition_plan.student, payment_date)
    }
    for (const {status, student, date} of full.Attendance.all) {
      if (status === 'PRESENT' || status === 'LATE' || date === full.today) continue
      tell('ATTENDANCE', {ar: 'غياب', en: 'Absent'}, student, date)
    }
  },
}

const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)

function unreadMessages(school: School, {id, read_states}: Conversation, reader: User) {
  const readUntil = read_states.find(({user}) => user?.id === reader.id)?.last_read_at ?? ''
  const messages = school.Message.where({conversation_id: id})
  return messages.filter(
    ({sender_user_id, auto_kind, created_at}) =>
      sender_user_id !== reader.id && !auto_kind && created_at > readUntil,
  ).length
}
