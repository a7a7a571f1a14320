import type {School} from '../service/School'
import type {Announcement, StudentProfile} from '../service/schema.generated'
import {addPhoto} from './addPhoto'
import {addPost} from './addPost'
import {instant, letParentsRead} from './posts'
import type {Random} from './Random'

/** About fifty students from all classes, however large the school is. */
function someStudents(school: School): readonly StudentProfile[] {
  const students = school.StudentProfile.where({is_active: true}).filter(
    ({enrollment_date}) => enrollment_date !== school.today,
  )
  const step = Math.max(1, Math.floor(students.length / 50))
  return students.filter((_, index) => index % step === 0)
}

/** Teachers' notes about students in the last months. */
export function addBehavior(school: School, random: Random) {
  for (const student of someStudents(school)) {
    const teachers = school.TeacherAssignment.where({section_id: student.section_id})
    const write = (post: Partial<Announcement>, daysAgo: number) => {
      const target = {target_scope: 'STUDENT', target_student_user_id: student.user_id} as const
      const sender_user_id = random.pick(teachers).teacher_user_id
      const sent_at = instant(school, daysAgo)
      letParentsRead(school, random, addPost(school, {...post, ...target, sender_user_id, sent_at}))
    }
    if (teachers.length === 0) continue
    const first = random.below(behavior.length)
    const count = random.between(2, 4)
    for (let index = 0; index < count; index++) {
      const note = behavior[(first + index) % behavior.length]!
      write({type: 'BEHAVIOR', ...note}, 21 + index * 15 + random.below(9))
    }
    const skill = random.pick(skills)
    const visible_to_parents = random.chance(0.7)
    write({type: 'NOTES_SKILLS', ...skill, visible_to_parents}, 24 + random.below(40))
  }
}

const behavior: readonly Partial<Announcement>[] = [
  {
    behavior_kind: 'POSITIVE',
    title: 'مساعدة زميل جديد',
    title_en: 'Helped a new classmate',
    body: 'جولة معه في المدرسة، ورفقة في الفرصة.',
    body_en: 'Showed him the school and sat with him in the break.',
  },
  {
    behavior_kind: 'NEUTRAL',
    title: 'حديث عن الواجبات',
    title_en: 'A talk about homework',
    body: 'اتفقنا على موعد ثابت للدراسة كل مساء.',
    body_en: 'We agreed on a fixed time to study every evening.',
  },
  {
    behavior_kind: 'POSITIVE',
    title: 'مشاركة بحماس',
    title_en: 'Took part eagerly',
    body: '\u2063سمع الصف اليوم *عرضاً جميلاً* عن الكواكب.',
    body_en: '\u2063Gave the class a *beautiful talk* about the planets.',
  },
  {
    behavior_kind: 'NEGATIVE',
    title: 'تأخر عن الحصة',
    title_en: 'Came late to class',
    body: 'عشر دقائق بعد الفرصة، وتحدثنا في الأمر.',
    body_en: 'Ten minutes late after the break. We talked about it.',
  },
  {
    behavior_kind: 'POSITIVE',
    title: 'ترتيب مكتبة الصف',
    title_en: 'Tidied the class library',
    body: 'من دون أن يطلب أحد ذلك، وبعناية كبيرة.',
    body_en: 'Without being asked, and with great care.',
  },
  {
    behavior_kind: 'NEGATIVE',
    title: 'مقاطعة الزملاء',
    title_en: 'Interrupted others',
    body: 'تحدثنا عن قواعد الحوار في الصف.',
    body_en: 'We went over the rules for talking in class.',
  },
]

const skills = [
  {
    title: 'موهبة في الرسم',
    title_en: 'A gift for drawing',
    body: 'ألوان جريئة، ونقترح الانضمام إلى نادي الرسم.',
    body_en: 'Bold colors. We suggest the drawing club.',
  },
  {
    title: 'قراءة بطلاقة',
    title_en: 'Reads fluently',
    body: 'صارت القصص القصيرة سهلة من دون مساعدة.',
    body_en: 'Now reads short stories alone.',
  },
  {
    title: 'سرعة في الحساب الذهني',
    title_en: 'Quick at mental arithmetic',
    body: 'الجواب جاهز قبل أن نكتب المسألة على السبورة.',
    body_en: 'Has the answer before we have written the question on the board.',
  },
  {
    title: 'حاجة إلى تشجيع في الحوار',
    title_en: 'Needs encouragement to speak',
    body: 'أفكار جميلة، مع تردد أمام الصف.',
    body_en: 'Has lovely ideas, but hesitates in front of the class.',
  },
] as const

/** Parents' notes about good things at home. */
export function addHomePositives(school: School, random: Random) {
  const {Attachment, HomePositive, ParentStudent} = school
  for (const {user_id: student_user_id} of someStudents(school)) {
    const [link] = ParentStudent.where({student_user_id})
    if (!link) continue
    const first = random.below(atHome.length)
    const count = random.between(2, 3)
    for (let index = 0; index < count; index++) {
      const [title, body, photos] = atHome[(first + index) % atHome.length]!
      const created_at = instant(school, index * 9 + random.between(1, 8))
      const attachments = Array.from({length: photos}, (_, place) =>
        Attachment.add({file_id: addPhoto(school, random.below(10_000)), sort_order: place + 1}),
      )
      HomePositive.add({
        student_user_id,
        parent_user_id: link.parent_user_id,
        title,
        body,
        attachments,
        created_at,
        updated_at: created_at,
      })
    }
  }
}

const atHome: readonly [title: string | null, body: string, photos: number][] = [
  ['ترتيب الغرفة', 'ومن دون أن نطلب ذلك!', 2],
  ['مساعدة في تحضير العشاء', 'السلطة أولاً، ثم غسل الأطباق.', 1],
  [null, 'قراءة قصة للأخت الصغيرة قبل النوم.', 0],
  ['زيارة الجدّة', 'مع أزهار من الحديقة، وبقينا عندها طوال العصر.', 3],
  ['الواجبات قبل اللعب', 'كل يوم من أيام هذا الأسبوع.', 0],
]
