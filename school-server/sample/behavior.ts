import type {School} from '../service/School'
import type {Announcement, BehaviorKind, StudentProfile} from '../service/schema.generated'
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
      const [behavior_kind, title, title_en, body] = behavior[(first + index) % behavior.length]!
      write({type: 'BEHAVIOR', behavior_kind, title, title_en, body}, 21 + index * 15 + random.below(9))
    }
    const [title, title_en, body] = random.pick(skills)
    const visible_to_parents = random.chance(0.7)
    write({type: 'NOTES_SKILLS', title, title_en, body, visible_to_parents}, 24 + random.below(40))
  }
}

const behavior: readonly [BehaviorKind, title: string, title_en: string, body: string][] = [
  ['POSITIVE', 'ساعد زميله الجديد', 'Helped a new classmate', 'عرّفه على المدرسة وجلس معه في الفرصة.'],
  ['NEUTRAL', 'حديث عن الواجبات', 'A talk about homework', 'اتفقنا على موعد ثابت للدراسة كل مساء.'],
  ['POSITIVE', 'شارك بحماس', 'Took part eagerly', '\u2063قدّم أمام الصف *عرضاً جميلاً* عن الكواكب.'],
  ['NEGATIVE', 'تأخر عن الحصة', 'Came late to class', 'تأخر عشر دقائق بعد الفرصة، وتحدثنا معه.'],
  ['POSITIVE', 'رتّب مكتبة الصف', 'Tidied the class library', 'من تلقاء نفسه، وبعناية كبيرة.'],
  ['NEGATIVE', 'قاطع زملاءه', 'Interrupted others', 'ذكّرناه بقواعد الحوار في الصف.'],
]

const skills = [
  ['موهبة في الرسم', 'A gift for drawing', 'ألوانه جريئة، ونقترح أن ينضم إلى نادي الرسم.'],
  ['يقرأ بطلاقة', 'Reads fluently', 'صار يقرأ القصص القصيرة وحده.'],
  ['سريع في الحساب الذهني', 'Quick at mental arithmetic', 'يحل المسائل قبل أن نكتبها على السبورة.'],
  ['يحتاج إلى تشجيع في الحوار', 'Needs encouragement to speak', 'أفكاره جميلة، لكنه يتردد أمام الصف.'],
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
  ['رتّب غرفته وحده', 'ومن دون أن نطلب منه ذلك!', 2],
  ['ساعد في تحضير العشاء', 'أعدّ السلطة وغسل الأطباق بعدها.', 1],
  [null, 'قرأ لأخته الصغيرة قصة قبل النوم.', 0],
  ['زار جدّته', 'حمل لها أزهاراً من الحديقة وبقي معها طوال العصر.', 3],
  ['أنهى واجباته قبل اللعب', 'كل يوم من أيام هذا الأسبوع.', 0],
]
