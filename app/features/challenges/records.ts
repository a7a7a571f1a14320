import type {ChallengePointFields} from '#/features/challenges/fragments.generated'
import type {ChallengeRosterRows, ChallengeStudentProgress} from '#/features/challenges/operations.generated'
import type {Language} from '#/shell/texts/Texts'
import type {ListPage} from '#/state/ListPage'

/** One point of a student. */
export type ChallengePointEntry = ChallengePointFields

/** One student's points in a challenge. */
export type ChallengeRosterRow = ChallengeRosterRows

/** A challenge with all students who take part. */
export interface ChallengeRosterModel extends ListPage<ChallengeRosterRow> {
  readonly maxPoints: number
  readonly isActive: boolean
}

/** One of a student's challenges. */
export type StudentChallengeProgressItem = ChallengeStudentProgress

export const challengeTitle = ({announcement}: StudentChallengeProgressItem, language: Language): string =>
  (language === 'en' && announcement.title_en) || announcement.title
