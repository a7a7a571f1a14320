import {lifeOf, noteChange, type ParentAnswer, recipientsOf} from '../rules/announcements/postLife'
import type {School} from '../service/School'
import type {Announcement, User} from '../service/schema.generated'
import {addPhoto} from './addPhoto'
import {addPost} from './addPost'
import type {Random} from './Random'

/** The school's posts of the last weeks, with the answers and comments of parents. */
export function addPosts(school: School, random: Random) {
  const [owner] = school.User.all
  for (const [index, text] of posts.entries()) {
    const daysAgo = index * 4 + random.below(3)
    const sent_at = instant(school, daysAgo)
    const post = addPost(school, {...text, sender_user_id: owner!.id, sent_at})
    addPhotos(school, random, post, index % 2 === 0 ? 9 : 2)
  }
  const tomorrow = addPost(school, {
    type: 'TRIP',
    title: 'زيارة المتحف الوطني',
    title_en: 'Visit to the national museum',
    body: 'ننطلق غداً من باحة المدرسة.',
    body_en: 'We leave the schoolyard tomorrow.',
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

const posts: readonly Partial<Announcement>[] = [
  {
    type: 'ACTIVITY',
    title: 'يوم الزراعة',
    title_en: 'Planting day',
    body: 'زرع طلابنا خمسين شجرة في حديقة المدرسة.',
    body_en: 'Our students planted fifty trees in the school’s garden.',
  },
  {
    type: 'GENERAL',
    title: 'مواعيد الدوام',
    title_en: 'School hours',
    body: '\u2063يبدأ الدوام عند *الثامنة* صباحاً.',
    body_en: '\u2063School begins at *eight* in the morning.',
  },
  {
    type: 'EVENT',
    title: 'معرض العلوم',
    title_en: 'Science fair',
    body: 'شاركت صفوف المرحلة الإعدادية بثلاثين تجربة.',
    body_en: 'The middle grades took part with thirty experiments.',
  },
  {
    type: 'MEETING',
    title: 'اجتماع أولياء الأمور',
    title_en: 'Parents’ meeting',
    body: 'ننتظركم في قاعة المسرح.',
    body_en: 'We look forward to seeing you in the theater hall.',
  },
  {
    type: 'TRIP',
    title: 'رحلة إلى قلعة دمشق',
    title_en: 'Trip to the citadel',
    body: 'يوم جميل بين الحجارة والحكايات.',
    body_en: 'A beautiful day among old stones and stories.',
  },
  {
    type: 'GENERAL',
    title: 'توزيع الكتب',
    title_en: 'New books',
    body: 'تُوزَّع كتب الفصل الثاني هذا الأسبوع.',
    body_en: 'The books of the second term are handed out this week.',
  },
  {
    type: 'ACTIVITY',
    title: 'بطولة كرة القدم',
    title_en: 'Football cup',
    body: 'مبروك لفريق الصف التاسع.',
    body_en: 'Congratulations to the team of the ninth grade.',
  },
  {
    type: 'REMINDER',
    title: 'أسماء على الملابس',
    title_en: 'Names on clothes',
    body: 'يرجى كتابة اسم الطالب على سترته.',
    body_en: 'Please write your child’s name into the jacket.',
  },
  {
    type: 'EVENT',
    title: 'حفل اللغة العربية',
    title_en: 'An evening of Arabic',
    body: 'قصائد ومسرحيات من إعداد الطلاب.',
    body_en: 'Poems and plays by our students.',
  },
  {
    type: 'GENERAL',
    title: 'مكتبة المدرسة',
    title_en: 'The school library',
    body: 'المكتبة مفتوحة في الفرصة كل يوم.',
    body_en: 'The library is open in every break.',
  },
  {
    type: 'ACTIVITY',
    title: 'ورشة الرسم',
    title_en: 'Painting workshop',
    body: 'لوحات الصفوف الأولى تزيّن الممرات.',
    body_en: 'Pictures of the first grades now brighten the corridors.',
  },
  {
    type: 'GENERAL',
    title: 'عطلة سعيدة',
    title_en: 'A happy break',
    body: 'نلتقي في بداية الفصل الثاني.',
    body_en: 'We meet again when the second term begins.',
  },
  {
    type: 'EVENT',
    title: 'يوم التراث',
    title_en: 'Heritage day',
    body: 'أزياء وأطباق من كل المحافظات.',
    body_en: 'Clothes and dishes from all parts of the country.',
  },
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
    body_en: 'We would be glad to hear what you think.',
    sender_user_id,
    sent_at: instant(school, 6),
  })
  addPost(school, {
    type: 'INTERNAL',
    title: 'جدول المناوبة في الباحة',
    title_en: 'Who is on duty in the yard',
    body: 'يرجى الالتزام بأوقات المناوبة الجديدة.',
    body_en: 'Please keep to the new hours.',
    visible_to_parents: false,
    sender_user_id,
    sent_at: instant(school, 7),
  })
}

const homework = [
  {
    title: 'واجب الرياضيات',
    title_en: 'Mathematics homework',
    body: 'حل تمارين الصفحة 42 في الدفتر.',
    body_en: 'The exercises on page 42, in the exercise book.',
  },
  {
    title: 'قصيدة الأسبوع',
    title_en: 'The poem of the week',
    body: 'حفظ الأبيات الأربعة الأولى.',
    body_en: 'The first four verses, by heart.',
  },
  {
    title: 'تجربة في المنزل',
    title_en: 'An experiment at home',
    body: 'زراعة حبة فول في القطن ومراقبتها.',
    body_en: 'Plant a bean in cotton wool, and watch it grow.',
  },
] as const

/** Posts to the teacher's classes. Those to several classes need a supervisor's approval. */
function addPostsOfTeacher(school: School, {id: sender_user_id}: User, task: (typeof homework)[number]) {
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
    body_en: 'Today we added fractions. Please go through page 41 with your children.',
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
    ...task,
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
  lifeOf(waiting).revisions.push(version('واجب', waiting.sender, 3), version(task.title, waiting.sender, 1))
  addPost(school, {
    ...toSeveral,
    type: 'TRIP',
    title: 'رحلة إلى الغوطة',
    title_en: 'Trip to the orchards',
    body: 'نخرج صباح الخميس ونعود ظهراً.',
    body_en: 'We leave on Thursday morning and are back at noon.',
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
    ['قريباً إن شاء الله، وأنتم مدعوون معنا.', 'staff'],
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
