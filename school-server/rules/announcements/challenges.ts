import {addChallenges} from '../../sample/challenges'
import type {Call} from '../../service/Call'
import {by} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, notFound} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Announcement, ChallengePoint, StudentProfile} from '../../service/schema.generated'
import {studentOfUser, studentScopeOf} from '../people/scope'
import {audienceOf} from './postAudience'
import {showNews} from './postLife'
import {postFor, requireRightToWrite} from './postRights'
import {seesPost} from './seesPost'

/** Students collect points until they have as many as the challenge asks for. */
export const rules: Rules = {
  queries: {
    challengeRoster(call, {announcement_id}) {
      call.requirePermission('STUDENT_VIEW')
      const challenge = challengeFor(call, announcement_id)
      const rows = studentsOf(call.school, challenge)
        .filter(studentScopeOf(call))
        .map(({user_id, user}) => {
          const {points: _, ...standing} = standingOf(call.school, challenge, user_id)
          return {...standing, student_user_id: user_id, student: user}
        })
      return {announcement_id, max_points: maxPointsOf(challenge), is_active: isActive(challenge), rows}
    },

    challengeProgress(call, {student_user_id}) {
      call.requirePermission('STUDENT_VIEW')
      const {school} = call
      const student = studentOfUser(call, student_user_id)
      return school.Announcement.where({type: 'POINTS_CHALLENGE', is_sent: true})
        .filter(isActive)
        .filter(seesPost(call))
        .filter(challenge => studentsOf(school, challenge).includes(student))
        .map(challenge => ({
          ...standingOf(school, challenge, student_user_id),
          announcement: challenge,
          max_points: maxPointsOf(challenge),
        }))
    },
  },

  mutations: {
    challengePointAdd(call, {input}) {
      call.requirePermission('STUDENT_VIEW')
      requireRightToWrite(call)
      const {school, service, user} = call
      const {announcement_id, student_user_id, note} = input
      const challenge = challengeFor(call, announcement_id)
      const student = studentOfUser(call, student_user_id)
      if (!studentsOf(school, challenge).includes(student)) throw notFound()
      if (!isActive(challenge)) throw stopped()
      if (standingOf(school, challenge, student_user_id).points_count >= maxPointsOf(challenge)) throw full()
      showNews(school, challenge, user)
      return school.ChallengePoint.add({
        announcement_id,
        student_user_id,
        note: note?.trim() || null,
        awarded_at: service.clock.instant(),
        awarded_by: user,
      })
    },

    challengePointDelete(call, {id}) {
      call.requirePermission('STUDENT_VIEW')
      requireRightToWrite(call)
      const {school, user} = call
      const point = school.ChallengePoint.get(id)
      const challenge = challengeFor(call, point.announcement_id)
      studentOfUser(call, point.student_user_id)
      school.ChallengePoint.remove(point)
      showNews(school, challenge, user)
      return true
    },
  },

  sample({full}, random) {
    addChallenges(full, random)
  },
}

function challengeFor(call: Call, id: string): Announcement {
  const post = postFor(call, id)
  if (post.type !== 'POINTS_CHALLENGE') throw notFound()
  return post
}

/** The students whom the challenge is for, and those who got points in it before they changed their class. */
function studentsOf(school: School, challenge: Announcement): readonly StudentProfile[] {
  const points = school.ChallengePoint.where({announcement_id: challenge.id})
  const collectors = new Set(points.map(({student_user_id}) => student_user_id))
  const students = [...collectors].flatMap(user_id => school.StudentProfile.where({user_id}))
  return [...new Set([...audienceOf(school, challenge), ...students])]
}

const maxPointsOf = ({challenge_max_points}: Announcement) => challenge_max_points ?? 5

const isActive = ({challenge_is_active}: Announcement) => challenge_is_active !== false

/** A student's points, from the first on, and whether they complete the challenge. */
function standingOf({ChallengePoint}: School, challenge: Announcement, student_user_id: string) {
  const ofStudent = ChallengePoint.where({student_user_id, announcement_id: challenge.id})
  const points = [...ofStudent].sort(by<ChallengePoint>('awarded_at'))
  const max = maxPointsOf(challenge)
  return {points, points_count: points.length, completed: max > 0 && points.length >= max}
}

const stopped = () =>
  conflict({ar: 'هذا التحدي متوقف. استأنفه أولاً.', en: 'This challenge is stopped. Resume it first.'})

const full = () =>
  conflict({ar: 'جمع الطالب كل نقاط التحدي', en: 'The student has all points of the challenge'})
