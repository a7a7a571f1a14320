import {audienceOf} from '../rules/announcements/postAudience'
import type {School} from '../service/School'
import type {Announcement} from '../service/schema.generated'
import {addPost} from './addPost'
import {instant, letParentsRead} from './posts'
import type {Random} from './Random'

/** Two challenges by each of the first teachers for a class, one of them over, and one for a whole grade. */
export function addChallenges(school: School, random: Random) {
  const [owner] = school.User.all
  const [grade] = school.Grade.all
  let number = 0
  const begin = (post: Partial<Announcement>, daysAgo: number) => {
    const challenge = addPost(school, {
      id: `challenge-${++number}`,
      type: 'POINTS_CHALLENGE',
      challenge_is_active: true,
      ...post,
      sent_at: instant(school, daysAgo),
    })
    givePoints(school, random, challenge, daysAgo)
    letParentsRead(school, random, challenge)
  }
  for (const {id: sender_user_id} of school.User.where({role: 'TEACHER'}).slice(0, 3)) {
    const [lesson] = school.TeacherAssignment.where({teacher_user_id: sender_user_id})
    if (!lesson) continue
    const toClass = {sender_user_id, target_scope: 'SECTION', target_section_id: lesson.section_id} as const
    begin({...reading, ...toClass}, 12)
    begin({...tidiness, ...toClass, challenge_is_active: false}, 45)
  }
  begin({...kindness, sender_user_id: owner!.id, target_scope: 'GRADE', target_grade_id: grade!.id}, 16)
}

const reading = {
  title: 'قارئ الشهر',
  title_en: 'Reader of the month',
  body: 'نقطة لكل كتاب يقرؤه الطالب ويحدّثنا عنه.',
  body_en: 'A point for each book that a student reads and tells us about.',
  challenge_icon: 'STAR',
  challenge_max_points: 5,
  challenge_reward: 'كتاب يختاره الطالب',
} as const

const kindness = {
  title: 'سفراء اللطف',
  title_en: 'Ambassadors of kindness',
  body: 'نقطة لكل من يساعد غيره من دون أن يُطلب منه.',
  body_en: 'A point for everybody who helps others without being asked.',
  challenge_icon: 'HEART',
  challenge_max_points: 8,
  challenge_reward: 'رحلة إلى حديقة الحيوان',
} as const

const tidiness = {
  title: 'الصف الأنظف',
  title_en: 'The tidiest desk',
  challenge_icon: 'FLOWER',
  challenge_max_points: 3,
} as const

function givePoints(school: School, random: Random, challenge: Announcement, age: number) {
  const max = challenge.challenge_max_points!
  for (const {user_id} of audienceOf(school, challenge)) {
    // Some students have all points, many have a few.
    const count = random.below(max + 2)
    for (let index = 0; index < Math.min(count, max); index++) {
      const awarded_at = instant(school, (age * (max - index)) / (max + 1))
      school.ChallengePoint.add({
        announcement_id: challenge.id,
        student_user_id: user_id,
        note: random.chance(0.4) ? random.pick(notes) : null,
        awarded_at,
        awarded_by: challenge.sender,
        created_at: awarded_at,
      })
    }
  }
}

const notes = ['أحسنت!', 'عمل رائع اليوم', 'مساعدة الزملاء', 'تقدّم ملحوظ']
