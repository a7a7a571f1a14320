import {addMessage, writtenBy} from '../rules/messages/conversations'
import {ticketMembers} from '../rules/messages/ticketMembers'
import type {School} from '../service/School'
import type {Conversation, MessageSystemEvent, TicketStatus, User} from '../service/schema.generated'
import {addPhoto} from './addPhoto'
import type {Random} from './Random'

const day = 24 * 60

/** One message. The writer is a place in the list of the conversation's people. */
type Line = readonly [writer: number, text: string, photos?: number]

const talks: readonly (readonly Line[])[] = [
  [
    [1, 'صباح الخير، هل وصل كشف الحافلات؟'],
    [1, 'أحتاجه قبل الظهر.'],
  ],
  [
    [0, 'شكراً على معرض العلوم، كان رائعاً!'],
    [1, 'الشكر للطلاب، تعبوا عليه كثيراً', 3],
    [0, 'سأضع الصور في معرض المدرسة.'],
  ],
  [
    [1, 'مساء الخير، ابنتي مريضة. هل يمكن أن يأخذ أحد حصتي الأولى غداً؟'],
    [0, 'سلامتها! سأطلب ذلك من زميلتك، لا تقلق.'],
    [1, 'شكراً جزيلاً'],
  ],
  [
    [0, 'لا تنسَ اجتماع المعلّمين يوم الأحد في الساعة 12:30'],
    [1, 'موجود إن شاء الله'],
  ],
  [
    [1, 'جهاز العرض في الصف الخامس لا يعمل', 1],
    [0, 'سأرسل من يصلحه اليوم.'],
    [1, 'Thank you! It works again.'],
  ],
  [
    [0, 'كم طالباً سجّل في الرحلة؟'],
    [1, '42 طالباً، وننتظر موافقة ثلاثة من أولياء الأمور.'],
  ],
]

const smallTalk = [
  'تمام',
  'وصلت، شكراً',
  'هل انتهيت من علامات الفصل؟',
  'بقيت شعبة واحدة، أنهيها غداً صباحاً.',
  'الطلاب في الباحة الآن',
  'متى يبدأ الاختبار؟',
  'في الحصة الثالثة، والقاعة الكبيرة محجوزة لنا.',
  'ممتاز، سأخبر الأهل اليوم حتى يحضّر الطلاب أنفسهم ولا يتأخر أحد في الصباح.',
]

interface SampleTicket {
  readonly title: string | null
  readonly status: TicketStatus
  /** Writer 0 is the parent, writer 1 runs the school. */
  readonly lines: readonly Line[]
}

const tickets: readonly SampleTicket[] = [
  {title: 'تغيير موقف الحافلة', status: 'OPEN', lines: [[0, 'أريد تغيير موقف الحافلة لابني.']]},
  {
    title: 'علامة الرياضيات',
    status: 'IN_PROGRESS',
    lines: [
      [0, 'لم أفهم علامة المذاكرة الأخيرة. هذه ورقته.', 2],
      [1, 'سأراجعها مع المعلّم وأرد عليك اليوم.'],
      [0, 'شكراً لاهتمامكم'],
    ],
  },
  {title: null, status: 'OPEN', lines: [[0, 'نسي ابني حقيبته في الصف، هل وجدها أحد؟']]},
  {
    title: 'وجبة الغداء',
    status: 'SOLVED',
    lines: [
      [0, 'ابنتي لديها حساسية من الفول السوداني.'],
      [1, 'سجّلنا ذلك في ملفها وأخبرنا المطعم.'],
      [0, 'بارك الله بكم'],
    ],
  },
  {
    title: 'الزي المدرسي',
    status: 'CLOSED',
    lines: [
      [0, 'متى يتوفر القياس الكبير؟'],
      [1, 'وصل أمس، يمكنكم استلامه من الإدارة.'],
    ],
  },
  {
    title: 'تأخر الحافلة',
    status: 'OPEN',
    lines: [
      [0, 'تأخرت الحافلة عشرين دقيقة هذا الصباح.'],
      [1, 'نعتذر، كان الطريق مغلقاً. أخبرنا السائق بالطريق الآخر.'],
    ],
  },
  {title: 'دروس تقوية', status: 'SOLVED', lines: [[0, 'هل توجد دروس تقوية باللغة الإنكليزية؟']]},
  {title: 'موعد مع المرشدة', status: 'OPEN', lines: [[1, 'هل يناسبكم يوم الثلاثاء في الساعة 10؟']]},
]

const eventOf = (status: TicketStatus): MessageSystemEvent => `STATUS_${status}`

/** Conversations among the staff and tickets of parents, some of them unread. */
export function addConversations(school: School, random: Random) {
  const now = school.service.clock.now().getTime()
  const at = (minutesAgo: number) => new Date(now - minutesAgo * 60_000).toISOString()
  const withRole = (role: User['role']) => school.User.where({role, status: 'ACTIVE'})
  const [owner, head] = withRole('GENERAL_SUPERVISOR') as [User, User]
  const colleagues = [head, ...withRole('TEACHER').slice(0, 4), withRole('DRIVER')[0]!]

  const write = (
    conversation: Conversation,
    people: readonly User[],
    lines: readonly Line[],
    from: number,
  ) => {
    let age = from
    for (const [writer, body, photos = 0] of lines) {
      const attachments = Array.from({length: photos}, (_, index) =>
        school.Attachment.add({file_id: addPhoto(school, random.below(1000)), sort_order: index + 1}),
      )
      addMessage(school, conversation, {
        ...writtenBy(people[writer]!),
        body,
        attachments,
        created_at: at(age),
      })
      age = Math.max(1, age - random.between(1, 9))
    }
  }
  const begin = (
    {readers, ...values}: Partial<Conversation> & {readers: readonly User[]},
    staff: readonly User[],
    others: readonly User[] = [],
  ) =>
    school.Conversation.add({
      school_id: school.settings.id,
      status: 'OPEN',
      ...values,
      participants: [...staff, ...others],
      members: staff.map(user => ({user, is_removable: false})),
      read_states: readers.map(user => ({user, last_read_at: at(0)})),
    })

  talks.forEach((lines, index) => {
    const people = [owner, colleagues[index]!]
    const from = index === 0 ? 25 : index * 0.8 * day
    const conversation = begin(
      {kind: 'DIRECT', created_at: at(40 * day), readers: index === 0 ? [] : people},
      people,
    )
    if (index === 1) {
      // One conversation is long enough for several pages.
      for (let number = 0; number < 70; number++) {
        const line = [Math.floor(number / 2) % 2, smallTalk[number % smallTalk.length]!] as const
        write(conversation, people, [line], (36 - number / 2) * day)
      }
    }
    write(conversation, people, lines, from)
  })

  const [parent] = withRole('PARENT')
  const children = school.StudentProfile.all.filter(({user_id}) =>
    school.ParentStudent.where({student_user_id: user_id}).some(
      ({parent_user_id}) => parent_user_id === parent!.id,
    ),
  )
  const students = [...children, ...school.StudentProfile.all.filter((_, index) => index % 37 === 5)]
  tickets.forEach(({title, status, lines}, index) => {
    const student = students[index]!
    const [link] = school.ParentStudent.where({student_user_id: student.user_id})
    // A teacher takes part in every second ticket.
    const staff = ticketMembers(school, student, index % 2 === 1 ? colleagues[1] : undefined)
    const author = link?.parent ?? parent!
    const from = 50 + index * 0.6 * day
    const ticket = begin(
      {
        readers: index > 2 ? [...staff, author] : [author],
        kind: 'TICKET',
        title,
        status,
        student_user_id: student.user_id,
        created_at: at(from),
      },
      staff,
      [author],
    )
    write(ticket, [author, index % 2 === 0 ? owner : head], lines, from)
    if (status !== 'OPEN')
      addMessage(school, ticket, {
        system_event: eventOf(status),
        sender_is_staff: true,
        created_at: at(from - 40),
      })
  })
}
