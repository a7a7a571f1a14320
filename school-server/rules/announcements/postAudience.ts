import type {School} from '../../service/School'
import type {AnnouncementAudiencePreviewInput, StudentProfile} from '../../service/schema.generated'
import {ridersOf} from '../transport/buses'

export type Targets = AnnouncementAudiencePreviewInput

/** A post names one target in one field, or several in another. */
export const idsOf = (one: string | null | undefined, several: readonly string[] | null | undefined) =>
  several ?? (one ? [one] : [])

interface Audience {
  readonly academic_year_id: string
  readonly students: readonly StudentProfile[]
}

/** The audiences of posts whose year is over, or whose section was deleted. */
const earlier = new WeakMap<Targets, Audience>()

/** Keeps the students who got a post, before its year ends or its section is deleted. */
export function keepAudiences(
  school: School,
  academic_year_id: string,
  isMeant: (to: Targets) => boolean = () => true,
) {
  for (const post of school.Announcement.where({is_sent: true}).filter(isMeant))
    earlier.set(post, earlier.get(post) ?? {academic_year_id, students: audienceOf(school, post)})
}

/** Changes the section of planned posts, so that they still reach the students who move there. */
export function redirectPlanned({Announcement}: School, from_section_id: string, to_section_id: string) {
  for (const post of Announcement.where({is_sent: false})) {
    const ids = idsOf(post.target_section_id, post.target_section_ids)
    if (!ids.includes(from_section_id)) continue
    const target_section_ids = [...new Set(ids.map(id => (id === from_section_id ? to_section_id : id)))]
    Announcement.change(post, {target_section_id: null, target_section_ids})
  }
}

export const yearOfPost = (school: School, post: Targets): string | undefined =>
  earlier.get(post)?.academic_year_id ?? school.currentYear?.id

/** The students whose parents get a post. */
export const audienceOf = (school: School, to: Targets): readonly StudentProfile[] =>
  earlier.get(to)?.students.filter(({user_id}) => school.User.find(user_id)) ?? [
    ...new Set(targetsOf(school, to)),
  ]

function targetsOf(school: School, to: Targets): readonly StudentProfile[] {
  const {StudentProfile, StudentEnroll, Subject, BusTripTemplate} = school
  const withIds = (ids: readonly string[]) => ids.flatMap(user_id => StudentProfile.where({user_id}))
  switch (to.target_scope) {
    case 'ALL':
      return StudentProfile.where({is_active: true})
    case 'GRADE':
      return idsOf(to.target_grade_id, to.target_grade_ids).flatMap(grade_id =>
        StudentProfile.where({grade_id, is_active: true}),
      )
    case 'SECTION':
      return idsOf(to.target_section_id, to.target_section_ids).flatMap(section_id =>
        StudentProfile.where({section_id, is_active: true}),
      )
    case 'SUBJECT': {
      const subjects = Subject.these(idsOf(to.target_subject_id, to.target_subject_ids))
      return subjects.flatMap(({id: subject_id, grade_id}) => [
        ...(grade_id ? StudentProfile.where({grade_id, is_active: true}) : []),
        // Students who take the subject as a course.
        ...withIds(StudentEnroll.where({subject_id}).map(({student_user_id}) => student_user_id)),
      ])
    }
    case 'TRIP': {
      const rides = BusTripTemplate.these(idsOf(to.target_trip_template_id, to.target_trip_template_ids))
      return withIds(rides.flatMap(ride => ridersOf(school, ride)).map(rider => rider.student_user_id))
    }
    case 'STUDENT':
      return withIds(idsOf(to.target_student_user_id, to.target_student_user_ids))
  }
}
