import type {AnnouncementFields} from '#/features/announcements/fragments.generated'
import type {Language} from '#/shell/texts/Texts'

/** One announcement as the server has it; what is not to be read from it directly stands beside it here. */
export type AnnouncementDetails = AnnouncementFields

export const titleFor = ({title, title_en}: AnnouncementDetails, language: Language): string =>
  (language === 'en' && title_en) || title

export const bodyFor = ({body, body_en}: AnnouncementDetails, language: Language): string =>
  (language === 'en' && body_en) || (body ?? '')

/** The time at which it went out or is to go out; without either, that at which it was written. */
export const timeOf = ({is_sent, sent_at, scheduled_at, created_at}: AnnouncementDetails): string =>
  (is_sent ? sent_at : scheduled_at) ?? created_at

/** Whether the announcement is due and approved: it is sent, unless it is hidden. */
export const isDue = (
  {is_sent, scheduled_at, approval_status: status}: AnnouncementDetails,
  now: number,
): boolean =>
  !is_sent && status !== 'PENDING' && status !== 'REJECTED' && Date.parse(scheduled_at ?? '') <= now

/** The announcement's subjects: one alone and several come in two fields. */
export const subjectsOf = ({target_subject: one, target_subjects: several}: AnnouncementDetails) =>
  several.length > 0 || !one ? several : [one]

/** Two names that belong together; where the first is missing, the second alone. */
export const joinedNames = (first: string | null | undefined, second: string): string =>
  first && second ? `${first}\u00A0—\u00A0${second}` : second || first || ''
