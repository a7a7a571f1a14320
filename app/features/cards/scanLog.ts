import type {ScanOutcome, ScanWarning} from '#/api/types.generated'
import {AppException} from '#/session/AppException'
import {fullNameOf} from '#/session/fullNameOf'
import type {TextKey} from '#/shell/texts/Texts'
import {translate} from '#/shell/texts/translate'

/** A scanned card with the school's answer. */
export interface CardScanLogEntry {
  readonly title: string
  readonly detail?: string | undefined
  /** `neutral`: nothing was changed, and nothing is wrong. */
  readonly kind: 'success' | 'neutral' | 'failure'
}

/** The server's answer to a card, at the gate or on the bus. */
interface CardScan {
  readonly outcome: ScanOutcome
  readonly warning: ScanWarning | null
  readonly student: {readonly first_name: string | null; readonly last_name: string | null} | null
}

const outcomeTexts: {readonly [outcome: string]: TextKey} = {
  UNKNOWN_CREDENTIAL: 'Unknown card',
  CREDENTIAL_REVOKED: 'This card was cancelled',
  RANDOM_UID: 'A phone or bank card — not a student card',
  INVALID_VALUE: 'Unreadable card',
  STUDENT_INACTIVE: 'This student is no longer active',
  NOT_ON_TRIP: 'Not on this trip',
  NO_SECTION: 'No class — attendance needs one',
  OUT_OF_SCOPE: 'Outside your assigned classes',
}

const warningTexts: {readonly [warning: string]: TextKey} = {
  STATUS_OVERWRITTEN: 'Absence replaced with present',
  PREVIOUSLY_MARKED_NO_SHOW: 'was marked absent',
  PREVIOUSLY_MARKED_NOT_COMING: 'was marked not coming',
}

/** An outcome that the program does not know counts as a failure. */
export const scanOutcomeText = (outcome: string): string =>
  translate(outcomeTexts[outcome] ?? 'Unreadable card')

export const scanStudentName = ({student}: Pick<CardScan, 'student'>): string | undefined =>
  (student && fullNameOf(student)) || undefined

/** A warning that corrects an earlier recording. */
export const scanWarningText = ({warning}: Pick<CardScan, 'warning'>): string | undefined => {
  const text = warning && warningTexts[warning]
  return text ? translate(text) : undefined
}

/** `recorded` is the entry for a card that was accepted. */
export function scanEntry(scan: CardScan, recorded: Omit<CardScanLogEntry, 'kind'>): CardScanLogEntry {
  if (scan.outcome === 'OK') return {...recorded, kind: 'success'}
  const name = scanStudentName(scan)
  if (scan.outcome === 'ALREADY_RECORDED') {
    const already = translate('Already recorded')
    return {title: name ?? already, detail: already, kind: 'neutral'}
  }
  return {title: scanOutcomeText(scan.outcome), detail: name, kind: 'failure'}
}

/** A lost connection is not the card's fault. */
export function failedScanEntry(error: unknown): CardScanLogEntry {
  const known = error instanceof AppException ? error : undefined
  return known?.isNetwork
    ? {title: known.message, detail: translate('cards.holdAgain'), kind: 'failure'}
    : {title: translate('Unreadable card'), detail: known?.message, kind: 'failure'}
}
