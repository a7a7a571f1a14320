import {type AnnouncementDetails, joinedNames} from '#/features/announcements/AnnouncementDetails'
import {fullNameOf} from '#/session/fullNameOf'

/** The names of all people, classes or subjects that an announcement is for, where it has any. */
export function targetNames(post: AnnouncementDetails): readonly string[] {
  const names = {
    ALL: [],
    GRADE: post.target_grades.map(({name}) => name),
    SECTION: post.target_sections.map(({name, grade}) => joinedNames(grade.name, name)),
    STUDENT: post.target_students.map(fullNameOf),
    TRIP: post.target_trip_templates.map(({name}) => name),
    SUBJECT: post.target_subjects.map(({name, grade}) => joinedNames(name, grade?.name ?? '')),
  }[post.target_scope as string]
  return (names ?? []).filter(Boolean)
}
