import {lifeOf, noteChange, type ParentAnswer, recipientsOf} from '../rules/announcements/postLife'
import type {School} from '../service/School'
import type {Announcement, SchoolNotificationType, User} from '../service/schema.generated'
import {addPhoto} from './addPhoto'
import {addPost} from './addPost'
import type {Random} from './Random'

/** The school's posts of the last weeks, with the answers and comments of parents. */
export function addPosts(school: School, random: Random) {
  const [owner] = school.User.all
  for (const [index, [type, title, title_en, body]] of posts.entries()) {
    const daysAgo = index * 4 + random.below(3)
    const sent_at = instant(school, daysAgo)
    const post = addPost(school, {type, title, title_en, body, sender_user_id: owner!.id, sent_at})
    addPhotos(school, random, post, index % 2 === 0 ? 9 : 2)
  }
  const tomorrow = addPost(school, {
    type: 'TRIP',
    title: 'زيارة المتحف الوطني',
    body: 'ننطلق غداً من باحة المدرسة.',
    sender_user_id: owner!.id,
    scheduled_at: instant(school, -1),
  })
  addPhotos(school, random, tomorrow, 1)
  addVotes(school, owner!)
  for (const [index, task] of homework.entries()) {
    const teacher = school.User.where({role: 'TEACHER'})[index]
    if (teacher) addPostsOfTeacher(school, teacher, task)
  }
  const sent = school.Announcement.where({is_sent: true})
  const everybody = [...recipientsOf(school, sent[0]!).keys()]
  for (const post of sent) {
    letParentsRead(school, random, post, post.target_scope === 'ALL' ? everybody : undefined)
  }
  addConversations(school, owner!)
  addChanges(school, owner!)
}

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
  school.Announcement.change(school.Announcement.get(post.id), {attachments})
}

const optionsOf = ({PollOption}: School, ...labels: readonly string[]) =>
  labels.map((label, sort_order) => PollOption.add({label, sort_order}))

function addVotes(school: School, {id: sender_user_id}: User) {
  addPost(school, {
    type: 'POLL',
    title: 'متى يناسبكم يوم الأهل؟',
    body: 'نختار الموعد الذي يناسب أكثركم.',
    poll_options: optionsOf(school, 'الخميس بعد الظهر', 'السبت صباحاً', 'السبت بعد الظهر'),
    poll_allow_multiple: true,
    sender_user_id,
    sent_at: instant(school, 5),
  })
  addPost(school, {
    type: 'RATING',
    title: 'ما رأيكم بمعرض العلوم؟',
    title_en: 'How did you like the science fair?',
    body: 'يسعدنا أن نسمع رأيكم.',
    sender_user_id,
    sent_at: instant(school, 6),
  })
  addPost(school, {
    type: 'INTERNAL',
    title: 'جدول المناوبة في الباحة',
    title_en: 'Who is on duty in the yard',
    body: 'يرجى الالتزام بأوقات المناوبة الجديدة.',
    visible_to_parents: false,
    sender_user_id,
    sent_at: instant(school, 7),
  })
}

const homework = [
  ['واجب الرياضيات', 'Mathematics homework', 'حل تمارين الصفحة 42 في الدفتر.'],
  ['قصيدة الأسبوع', 'The poem of the week', 'حفظ الأبيات الأربعة الأولى.'],
  ['تجربة في المنزل', 'An experiment at home', 'زراعة حبة فول في القطن ومراقبتها.'],
] as const

/** Posts to the teacher's classes. Those to several classes need a supervisor's approval. */
function addPostsOfTeacher(
  school: School,
  {id: sender_user_id}: User,
  [title, title_en, body]: (typeof homework)[number],
) {
  const lessons = school.TeacherAssignment.where({
    teacher_user_id: sender_user_id,
    academic_year_id: school.currentYear!.id,
  })
  const [target_section_id, ...others] = new Set(lessons.map(({section_id}) => section_id))
  if (!target_section_id) return
  const toOne = {target_scope: 'SECTION', target_section_id, sender_user_id} as const
  const toSeveral = {
    target_scope: 'SECTION',
    target_section_ids: [target_section_id, ...others.slice(0, 1)],
    sender_user_id,
  } as const
  addPost(school, {
    ...toOne,
    type: 'LESSON_SUMMARY',
    title: 'ملخص درس الكسور',
    title_en: 'What we did with fractions',
    body: 'تعلّمنا اليوم جمع الكسور. يرجى مراجعة الصفحة 41 مع أولادكم.',
    comments_mode: 'MODERATED',
    sent_at: instant(school, 3),
  })
  addPost(school, {
    ...toOne,
    type: 'POLL',
    title: 'ماذا يحضر ابنكم إلى حفل الصف؟',
    poll_options: optionsOf(school, 'فاكهة', 'عصير', 'كعك'),
    sent_at: instant(school, 4),
  })
  const waiting = addPost(school, {
    ...toSeveral,
    type: 'LESSON_SUMMARY',
    title,
    title_en,
    body,
    due_date: instant(school, -3).slice(0, 10),
    approval_status: 'PENDING',
    created_at: instant(school, 1 / 8),
  })
  const version = (title: string, editor: User | null, hoursAgo: number) => ({
    id: school.service.newId('AnnouncementRevision'),
    title,
    body: waiting.body,
    edited_at: instant(school, hoursAgo / 24),
    editor,
  })
  lifeOf(waiting).revisions.push(version('واجب', waiting.sender, 3), version(title, waiting.sender, 1))
  addPost(school, {
    ...toSeveral,
    type: 'TRIP',
    title: 'رحلة إلى الغوطة',
    title_en: 'Trip to the orchards',
    body: 'نخرج صباح الخميس ونعود ظهراً.',
    approval_status: 'REJECTED',
    rejection_reason: 'يرجى ذكر كلفة الرحلة وموعد العودة بالضبط.',
    created_at: instant(school, 8),
  })
}

/** The older a post, the more parents have read it. */
export function letParentsRead(
  school: School,
  random: Random,
  post: Announcement,
  parents: readonly User[] = [...recipientsOf(school, post).keys()],
) {
  if (post.type === 'INTERNAL') return
  const {readAt, answers} = lifeOf(post)
  const age = (Date.parse(school.service.clock.instant()) - Date.parse(post.sent_at!)) / 86_400_000
  const options = post.poll_options.map(({id}) => id)
  for (const {id} of parents) {
    if (!random.chance(Math.min(0.4 + age / 10, 0.9))) continue
    const at = instant(school, age * random.next())
    readAt.set(id, at)
    if (options.length > 0 && random.chance(0.7)) {
      // The first options get the most votes.
      answers.set(id, {at, selected_option_ids: [options[Math.min(random.below(4), random.below(3))]!]})
    }
    if (post.type === 'RATING' && random.chance(0.5)) answers.set(id, ratingOf(random, at))
  }
}

const ratingOf = (random: Random, at: string): ParentAnswer => ({
  at,
  rating: random.between(3, 5),
  note: random.chance(0.2) ? random.pick(['كان رائعاً!', 'نتمنى وقتاً أطول.', 'شكراً لجهودكم.']) : undefined,
})

/** Comments of parents and the school's answers, of which some wait, one is hidden and one reported. */
function addConversations(school: School, owner: User) {
  const {Announcement, AnnouncementReply} = school
  const talk = (post: Announcement, ...lines: readonly [string, 'parent' | 'staff', object?][]) => {
    const parents = [...recipientsOf(school, post).keys()]
    const start = Date.parse(post.sent_at!)
    const step = (Date.parse(school.service.clock.instant()) - start) / (lines.length + 1)
    for (const [index, [body, who, state]] of lines.entries()) {
      const created_at = new Date(start + step * (index + 1)).toISOString()
      const sender_user_id = who === 'staff' ? post.sender_user_id! : parents[index * 3]!.id
      AnnouncementReply.add({
        announcement_id: post.id,
        sender_user_id,
        body,
        status: 'APPROVED',
        created_at,
        ...state,
      })
      const isSeen = who === 'staff' && {sender_comments_seen_at: created_at}
      Announcement.change(Announcement.get(post.id), {last_reply_at: created_at, ...isSeen})
    }
  }
  const [newest, hours] = Announcement.where({sender_user_id: owner.id, is_sent: true}).filter(
    post => post.created_at > instant(school, 30),
  )
  talk(
    newest!,
    ['ما أجمل هذه المبادرة! متى المرة القادمة؟', 'parent'],
    ['في الربيع إن شاء الله، وأنتم مدعوون معنا.', 'staff'],
    ['هذا مضيعة للوقت', 'parent', {report_count: 2, report_reasons: ['HARASSMENT', 'OTHER']}],
    ['تابعوا متجرنا لأفضل الأسعار', 'parent', {status: 'HIDDEN'}],
    ['شكراً لكل من شارك.', 'staff'],
  )
  talk(hours!, ['هل يتغيّر موعد الباص أيضاً؟', 'parent'], ['نعم، يصل أبكر بعشر دقائق.', 'staff'])
  for (const post of Announcement.where({type: 'LESSON_SUMMARY', is_sent: true})) {
    talk(
      post,
      ['هل من تمارين إضافية؟', 'parent'],
      ['نعم، في الصفحة 43.', 'staff'],
      ['ابني كان غائباً، هل يمكن إعادة الشرح؟', 'parent', {status: 'PENDING'}],
    )
  }
}

/** Changes of a post after it was sent. */
function addChanges(school: School, owner: User) {
  const post = school.Announcement.all.find(({title_en}) => title_en === 'School hours')!
  noteChange(school, post, owner, 'CONTENT_EDIT', null, instant(school, 3))
  noteChange(school, post, owner, 'RESEND', {recipients: 412}, instant(school, 2.9))
  noteChange(school, post, owner, 'COMMENTS_MODE', {from: 'MODERATED', to: 'OPEN'}, instant(school, 2))
}

/** Ten minutes earlier than asked for, so that a post does not turn from two days old into three while it is shown. */
export const instant = ({service}: School, daysAgo: number) =>
  service.clock.inSeconds(-daysAgo * 24 * 60 * 60 - 10 * 60)
