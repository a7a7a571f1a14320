import type {AnnouncementAudiencePreview} from '#/features/announcements/operations.generated'

/** How many students' parents get an announcement: none where nobody has a parent here yet. */
export const reachedStudents = ({student_count, parent_count}: AnnouncementAudiencePreview): number =>
  parent_count > 0 ? student_count : 0
