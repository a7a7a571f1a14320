import {notify} from '../notify'
import type {Rules} from '../Rules'
import type {School} from '../School'
import type {Announcement, Conversation, User} from '../schema.generated'

export const rules: Rules = {
  queries: {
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

  /** More unread notices than a badge can show, for those who run the school. */
  sample({full}, random) {
    const heads = full.User.where({role: 'GENERAL_SUPERVISOR'})
    for (let number = 0; number < 120; number++) {
      const {category, ar, en} = random.pick(occasions)
      const {user} = random.pick(full.StudentProfile.all)
      const name = `${user.first_name} ${user.last_name}`
      const at = full.service.clock.inSeconds(-number * 3600 - random.below(3600))
      notify(full, heads, {
        title: {ar: `${name} ${ar}`, en: `${name} ${en}`},
        category,
        entity_id: user.id,
        at,
      })
    }
  },
}

/** What people hear about a student. */
const occasions = [
  {category: 'ATTENDANCE', ar: 'غاب اليوم عن المدرسة', en: 'was absent today'},
  {category: 'EXCUSE', ar: 'أرسل أهله عذراً عن الغياب', en: 'has a new absence excuse'},
  {category: 'FEES', ar: 'سُدّدت دفعة من قسطه', en: 'has a new tuition payment'},
  {category: 'BEHAVIOR', ar: 'حصل على ملاحظة إيجابية', en: 'got a positive note'},
] as const

const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)

function unreadMessages(school: School, {id, read_states}: Conversation, reader: User) {
  const readUntil = read_states.find(({user}) => user?.id === reader.id)?.last_read_at ?? ''
  const messages = school.Message.where({conversation_id: id})
  return messages.filter(message => message.sender_user_id !== reader.id && message.created_at > readUntil)
    .length
}

/** A post of one's own with comments that wait for approval or have not been seen. */
const needsAttention = ({pending_reply_count, last_reply_at, sender_comments_seen_at}: Announcement) =>
  pending_reply_count > 0 || (last_reply_at ?? '') > (sender_comments_seen_at ?? '')
