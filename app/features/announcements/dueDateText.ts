import {formatDateMedium} from '#/components/format/dates'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import type {TextKey, Texts} from '#/shell/texts/Texts'

const labels: {readonly [type: string]: TextKey | undefined} = {
  ASSESSMENT: 'post.date.assessment',
  HOMEWORK: 'post.date.submission',
  PROJECT: 'post.date.submission',
  EXAM: 'post.date.exam',
  EVENT: 'post.date.event',
  TRIP: 'post.date.event',
  MEETING: 'post.date.event',
  ACTIVITY: 'post.date.event',
  REMINDER: 'post.date.reminder',
}

/** The day that an announcement names, with what happens then; undefined where it names none. */
export const dueDateText = (
  {type, due_date}: AnnouncementDetails,
  {t, language}: Texts,
): string | undefined =>
  due_date ? `${t(labels[type] ?? 'post.date.generic')}: ${formatDateMedium(due_date, language)}` : undefined
