import {ridersOf} from './buses'
import type {School} from './School'
import type {AnnouncementAudiencePreviewInput, StudentProfile} from './schema.generated'

export type Targets = AnnouncementAudiencePreviewInput

/** One id, or several: they come in two fields. */
export const idsOf = (one: string | null | undefined, several: readonly string[] | null | undefined) =>
  several ?? (one ? [one] : [])

/** The students whose parents get a post. */
export function audienceOf(school: School, to: Targets): readonly StudentProfile[] {
  const {StudentProfile, Subject, BusTripTemplate} = school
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
      return subjects.flatMap(({grade_id}) => StudentProfile.where({grade_id, is_active: true}))
    }
    case 'TRIP': {
      const rides = BusTripTemplate.these(idsOf(to.target_trip_template_id, to.target_trip_template_ids))
      const riders = new Set(
        rides.flatMap(ride => ridersOf(school, ride)).map(rider => rider.student_user_id),
      )
      return [...riders].flatMap(user_id => StudentProfile.where({user_id}))
    }
    case 'STUDENT':
      return idsOf(to.target_student_user_id, to.target_student_user_ids).flatMap(user_id =>
        StudentProfile.where({user_id}),
      )
  }
}
