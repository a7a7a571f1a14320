/*
 * Sorts a scanned value into one outcome and hands back the credential and the student as far as
 * they were found; nothing is written.
 */
import type {School} from '../../service/School'
import type {ScanOutcome, StudentCredential, StudentProfile} from '../../service/schema.generated'

interface ResolvedCard {
  readonly outcome: ScanOutcome
  readonly credential?: StudentCredential & {readonly id: string}
  readonly student?: StudentProfile
}

/** Finds the student of a card. Cards with four bytes beginning with 08 show another number at each scan. */
export function resolveCard(school: School, value: string): ResolvedCard {
  // Only upper-case hexadecimal in whole bytes passes, so "4A0" and "4a0b" are both INVALID_VALUE.
  if (!/^([0-9A-F]{2})+$/.test(value)) return {outcome: 'INVALID_VALUE'}
  if (/^08.{6}$/.test(value)) return {outcome: 'RANDOM_UID'}
  const cards = school.StudentCredential.where({value})
  // An active credential wins over older ones with the same value; without one, the last found
  // stands for the card.
  const credential = cards.find(({is_active}) => is_active) ?? cards.at(-1)
  if (!credential) return {outcome: 'UNKNOWN_CREDENTIAL'}
  const [student] = school.StudentProfile.where({user_id: credential.student_user_id})
  if (!student || !credential.is_active) return {outcome: 'CREDENTIAL_REVOKED', credential}
  return {outcome: student.is_active ? 'OK' : 'STUDENT_INACTIVE', credential, student}
}
