import {ridersOf} from './buses'
import type {School} from './School'
import type {AnnouncementAudiencePreviewInput, StudentEnroll, StudentProfile} from './schema.generated'

export type Targets = AnnouncementAudiencePreviewInput

/** One id, or several: they come in two fields. */
export const idsOf = (one: string | null | undefined, several: readonly string[] | null | undefined) =>
  several ?? (one ? [one] : [])

/** The posts of earlier years, each with its year. */
const yearsOfPosts = new WeakMap<Targets, string>()

/** A year is over: what was sent in it stays with those who were in its classes. */
export function keepAudiences({Announcement}: School, academic_year_id: string) {
  for (const post of Announcement.where({is_sent: true}))
    if (!yearsOfPosts.has(post)) yearsOfPosts.set(post, academic_year_id)
}

export const yearOfPost = (school: School, post: Targets): string | undefined =>
  yearsOfPosts.get(post) ?? school.currentYear?.id

/** The students whose parents get a post. */
export const audienceOf = (school: School, to: Targets): readonly StudentProfile[] => [
  ...new Set(targetsOf(school, to)),
]

function targetsOf(school: School, to: Targets): readonly StudentProfile[] {
  const {StudentProfile, StudentEnroll, Subject, BusTripTemplate} = school
  const academic_year_id = yearsOfPosts.get(to)
  const withIds = (ids: readonly string[]) => ids.flatMap(user_id => StudentProfile.where({user_id}))
  const enrolled = (filter: Partial<StudentEnroll>) =>
    withIds(StudentEnroll.where(filter).map(({student_user_id}) => student_user_id))
  const inClass = (place: Partial<Pick<StudentProfile, 'grade_id' | 'section_id'>>) =>
    academic_year_id
      ? enrolled({...place, academic_year_id})
      : StudentProfile.where({...place, is_active: true})
  switch (to.target_scope) {
    case 'ALL':
      return inClass({})
    case 'GRADE':
      return idsOf(to.target_grade_id, to.target_grade_ids).flatMap(grade_id => inClass({grade_id}))
    case 'SECTION':
      return idsOf(to.target_section_id, to.target_section_ids).flatMap(section_id => inClass({section_id}))
    case 'SUBJECT':
      return Subject.these(idsOf(to.target_subject_id, to.target_subject_ids)).flatMap(
        ({id: subject_id, grade_id}) => [
          ...(grade_id ? inClass({grade_id}) : []),
          ...enrolled({subject_id, mode: 'SUBJECT'}),
        ],
      )
    case 'TRIP': {
      const rides = BusTripTemplate.these(idsOf(to.target_trip_template_id, to.target_trip_template_ids))
      return withIds(rides.flatMap(ride => ridersOf(school, ride)).map(rider => rider.student_user_id))
    }
    case 'STUDENT':
      return withIds(idsOf(to.target_student_user_id, to.target_student_user_ids))
  }
}
