import {all, newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {invalid, notFound, type Words} from '../../service/refusals'
import type {School} from '../../service/School'
import type {
  Conversation,
  NotificationCategory,
  NotificationQuietHours,
  User,
} from '../../service/schema.generated'
import {needsAttention} from '../announcements/needsAttention'
import {fullNameOf} from '../people/fullNameOf'
import {waitingMessages} from './conversations'
import {notificationEvents, silencingModule} from './notificationEvents'
import {markRead, notify} from './notify'

export const rules: Rules = {
  computed: {
    NotificationSettingState: {
      disabled_by_module: ({event_key}, school) => silencingModule(school, event_key),
    },
  },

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

    schoolNotificationUnreadCount: ({school, user}, {category}) =>
      unreadOf(school, user).filter(({notification}) => !category || notification.category === category)
        .length,

    notificationPreferenceList: ({user}) =>
      all(
        categories.map(category => {
          const isWanted = !choicesOf(user).unwanted.has(category)
          return {category, push_enabled: isWanted, in_app_enabled: true}
        }),
      ),

    notificationQuietHours: ({user}) => choicesOf(user).quietHours,

    notificationSettingList(call) {
      call.requirePermission('NOTIFICATION_SETTINGS_MANAGE')
      return all(call.school.NotificationSettingState.all)
    },

    notificationBadgeCounts({school, user}) {
      const conversations = school.Conversation.all.filter(({participants}) => participants.includes(user))
      const unread = (kind: Conversation['kind']) =>
        sum(conversations.filter(talk => talk.kind === kind).map(talk => waitingMessages(school, talk, user)))
      const tickets = unread('TICKET')
      const direct = unread('DIRECT')
      return {
        alerts_unread: unreadOf(school, user).length,
        announcements_unread: school.Announcement.where({sender_user_id: user.id}).filter(needsAttention)
          .length,
        messages_unread: tickets + direct,
        messages_unread_tickets: tickets,
        messages_unread_staff: direct,
      }
    },
  },

  mutations: {
    schoolNotificationMarkRead({school, user}, {notificationId}) {
      const {NotificationRecipient} = school
      const [own] = NotificationRecipient.where({
        recipient_user_id: user.id,
        notification_id: notificationId,
      })
      if (!own) throw notFound()
      return own.is_read ? own : markRead(school, own)
    },

    schoolNotificationMarkAllRead({school, user}) {
      for (const unread of unreadOf(school, user)) markRead(school, unread)
      return true
    },

    notificationPreferenceUpdate({user}, {input}) {
      const {unwanted} = choicesOf(user)
      if (input.push_enabled) unwanted.delete(input.category)
      else unwanted.add(input.category)
      return {...input, id: `${user.id} ${input.category}`}
    },

    notificationQuietHoursUpdate({user}, {start_hour = null, end_hour = null}) {
      const areHours = [start_hour, end_hour].every(hour => hour !== null && hour >= 0 && hour < 24)
      if (!areHours && (start_hour ?? end_hour) !== null) {
        throw invalid('start_hour', {ar: 'الساعات غير صحيحة', en: 'These are no hours of a day'})
      }
      choicesOf(user).quietHours = {start_hour, end_hour}
      return choicesOf(user).quietHours
    },

    notificationSettingUpdate(call, {input: {event_key, enabled}}) {
      call.requirePermission('NOTIFICATION_SETTINGS_MANAGE')
      const {NotificationSettingState} = call.school
      const setting = NotificationSettingState.get(event_key)
      NotificationSettingState.change(setting, {enabled})
      return {id: event_key, event_key, enabled}
    },

    pushTokenRegister({school, user}, {input}) {
      // The device's earlier user gets no more messages there.
      school.PushToken.removeWhere({token: input.token})
      return school.PushToken.add({...input, user_id: user.id})
    },

    pushTokenDelete({school}, {token}) {
      school.PushToken.removeWhere({token})
      return true
    },
  },

  controls: {
    /** The office sends a notice to all staff. */
    tellStaff({schools: [school]}, notice: Partial<Parameters<typeof notify>[2]>) {
      const title = {ar: 'خبر من الإدارة', en: 'News from the office'}
      const staff = school!.User.all.filter(({role}) => role !== 'PARENT' && role !== 'STUDENT')
      notify(school!, staff, {title, category: 'SCHEDULE', ...notice})
    },

    /** The push tokens of all devices, with their users. */
    pushTokens: ({schools}) =>
      schools.flatMap(({PushToken}) => PushToken.all.map(({token, user_id}) => ({token, user_id}))),
  },

  fromTheStart({NotificationSettingState}) {
    for (const [event_key, audience] of Object.entries(notificationEvents)) {
      NotificationSettingState.add({id: event_key, event_key, audience, enabled: true})
    }
  },

  /** The general supervisors have more unread notices than a badge can show. */
  sample({full}) {
    const heads = full.User.where({role: 'GENERAL_SUPERVISOR'})
    const tell = (category: NotificationCategory, words: Words, student: User, date: string) => {
      // Nine o'clock may still be to come today, and its notices would stand before all others.
      if (date === full.today) return
      const name = fullNameOf(student)
      const title = {ar: `${words.ar}: ${name}`, en: `${words.en}: ${name}`}
      const about = {category, target_student_user_id: student.id}
      notify(full, heads, {title, ...about, at: `${date}T06:00:00.000Z`})
    }
    for (const {tuition_plan, payment_date} of full.TuitionPayment.all.slice(0, 20)) {
      tell('FEES', {ar: 'دفعة من القسط', en: 'Tuition payment'}, tuition_plan.student, payment_date)
    }
    for (const {status, student, date} of full.Attendance.all) {
      if (status === 'PRESENT' || status === 'LATE') continue
      tell('ATTENDANCE', {ar: 'غياب', en: 'Absent'}, student, date)
    }
    addNewsForHeads(full, heads)
    addNewsForOthers(full, heads[0]!)
  },
}

const categories: readonly NotificationCategory[] = [
  'ATTENDANCE',
  'EXCUSE',
  'BEHAVIOR',
  'GRADE',
  'REPORT_CARD',
  'EXAM',
  'ANNOUNCEMENT',
  'MESSAGE',
  'SCHEDULE',
  'GALLERY',
  'FEES',
  'ENROLLMENT',
  'BUS',
  'HOME_POSITIVE',
  'CHALLENGE',
  'FEEDBACK',
  'ACCOUNT',
]

interface Choices {
  /** The categories without push messages. */
  readonly unwanted: Set<NotificationCategory>
  quietHours: NotificationQuietHours
}

const choices = new WeakMap<User, Choices>()

function choicesOf(user: User): Choices {
  const known = choices.get(user) ?? {unwanted: new Set(), quietHours: {start_hour: null, end_hour: null}}
  choices.set(user, known)
  return known
}

const unreadOf = ({NotificationRecipient}: School, {id}: User) =>
  NotificationRecipient.where({recipient_user_id: id, is_read: false})

const hoursAgo = ({service}: School, hours: number) => service.clock.inSeconds(-hours * 3600)

function addNewsForHeads(school: School, heads: readonly User[]) {
  const [excuse] = school.AbsenceExcuse.where({status: 'PENDING'})
  const [waiting] = school.Announcement.where({approval_status: 'PENDING'})
  const late = school.TuitionPlan.all.find(({overdue_amount}) => overdue_amount > 0)
  if (excuse) {
    notify(school, heads, {
      title: {
        ar: `عذر غياب: ${fullNameOf(excuse.student)}`,
        en: `Absence excuse: ${fullNameOf(excuse.student)}`,
      },
      body: {ar: excuse.reason, en: excuse.reason},
      category: 'EXCUSE',
      entity_type: 'absence_excuse',
      entity_id: excuse.id,
      at: hoursAgo(school, 1),
      sender: excuse.submitted_by,
    })
  }
  if (waiting) {
    notify(school, heads, {
      title: {ar: 'إعلان بانتظار الموافقة', en: 'Announcement awaiting approval'},
      body: {ar: waiting.title, en: waiting.title_en ?? waiting.title},
      category: 'ANNOUNCEMENT',
      entity_type: 'announcement_approval',
      entity_id: waiting.id,
      at: hoursAgo(school, 2),
      ...(waiting.sender && {sender: waiting.sender}),
    })
  }
  if (late) {
    notify(school, heads, {
      title: {ar: `قسط متأخر: ${fullNameOf(late.student)}`, en: `Fee overdue: ${fullNameOf(late.student)}`},
      category: 'FEES',
      type: 'WARNING',
      target_student_user_id: late.student.id,
      at: hoursAgo(school, 4),
    })
  }
}

function addNewsForOthers(school: School, sender: User) {
  const teachers = school.User.where({role: 'TEACHER'})
  const drivers = school.User.where({role: 'DRIVER'})
  notify(school, teachers, {
    title: {ar: 'تعديل على البرنامج الأسبوعي', en: 'The timetable has changed'},
    body: {ar: 'تبدأ الحصة السادسة بعد عشر دقائق.', en: 'The sixth lesson begins ten minutes later.'},
    category: 'SCHEDULE',
    at: hoursAgo(school, 3),
    sender,
  })
  notify(school, teachers, {
    title: {ar: 'صور جديدة من معرض العلوم', en: 'New photos of the science fair'},
    category: 'GALLERY',
    at: hoursAgo(school, 27),
  })
  notify(school, drivers, {
    title: {ar: 'أنت في طاقم حافلة', en: 'You are on the crew of a bus'},
    category: 'BUS',
    at: hoursAgo(school, 30),
    sender,
  })
}

const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)
