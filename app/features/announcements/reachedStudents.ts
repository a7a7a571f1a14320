import type {AnnouncementAudiencePreview} from '#/features/announcements/operations.generated'

/** The number of students whose parents get an announcement: 0 where no parent has an account yet. */
export const reachedStudents = ({student_count, parent_count}: AnnouncementAudiencePreview): number =>
  parent_count > 0 ? student_count : 0
