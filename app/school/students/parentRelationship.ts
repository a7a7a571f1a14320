import {isolatedText} from '#/components/format/isolatedText'
import {type ParentLink, parentDisplayName, type StudentSummary} from '#/school/students/records'
import {normalizePhoneNumber} from '#/session/phone'
import type {Texts} from '#/shell/texts/Texts'

/** A parent's relationship to a student. For "Other" the user's own word is stored. */
export const parentRelationships = ['Father', 'Mother', 'Guardian', 'Other'] as const

export type ParentRelationship = (typeof parentRelationships)[number]

const standard: readonly string[] = ['Father', 'Mother', 'Guardian']

const isStandardParentRelationship = (relationship: string): boolean => standard.includes(relationship)

/** The stored form of a choice; undefined when nothing was chosen, or typed for "Other". */
export const resolveRelationshipText = (
  relationship: ParentRelationship | undefined,
  typed: string,
): string | undefined => (relationship === 'Other' ? typed.trim() || undefined : relationship)

/** A student has one father and one mother: relationships that the other parents already have. */
export const takenParentRelationships = (
  relationships: readonly (string | null | undefined)[],
): ReadonlySet<string> =>
  new Set(relationships.filter(one => one === 'Father' || one === 'Mother') as readonly string[])

/** The text for a stored relationship; undefined when there is none. */
export function relationshipLabel(relationship: string | null | undefined, texts: Texts): string | undefined {
  const word = relationship?.trim()
  if (!word) return undefined
  return isStandardParentRelationship(word) ? texts.word(word) : word
}

export interface RelationshipChoice {
  readonly relationship: ParentRelationship | undefined
  /** The relationship in its user's own words, where "Other" is chosen. */
  readonly otherText: string
}

export const noRelationship: RelationshipChoice = {relationship: undefined, otherText: ''}

/** A stored relationship as a choice: a word of the user's own stands under "Other". */
export function relationshipChoiceOf(kept: string | null | undefined): RelationshipChoice {
  const word = kept?.trim()
  if (!word) return noRelationship
  return isStandardParentRelationship(word)
    ? {relationship: word as ParentRelationship, otherText: ''}
    : {relationship: 'Other', otherText: word}
}

/** The problem of a choice; undefined when there is none. */
export function relationshipErrorText({
  relationship,
  otherText,
}: RelationshipChoice): 'parentRel.required' | 'parentRel.otherRequired' | undefined {
  if (!relationship) return 'parentRel.required'
  return relationship === 'Other' && !otherText.trim() ? 'parentRel.otherRequired' : undefined
}

/** Whether the student's record also has the name of this parent. */
export const isRecordNameRelationship = (relationship: string | null | undefined): boolean =>
  relationship === 'Father' || relationship === 'Mother'

/** The labels for the first and the last name of a parent. */
export const parentNameLabels = (relationship: ParentRelationship | undefined) =>
  relationship === 'Father'
    ? (['student.fatherName', 'Last name'] as const)
    : relationship === 'Mother'
      ? (['student.motherName', 'student.motherLastName'] as const)
      : (['First name', 'Last name'] as const)

interface PersonName {
  readonly first_name: string
  readonly last_name: string
}

/** What tells the parents of one student apart. */
export function describeParent(link: ParentLink, texts: Texts): readonly (string | undefined)[] {
  const phone = link.parent.auth?.phone
  const relationship = relationshipLabel(link.relationship, texts)
  return [
    parentDisplayName(link),
    relationship,
    phone ? isolatedText(normalizePhoneNumber(phone)) : undefined,
  ]
}

/** The father's or the mother's name in the student's record; undefined when there is none. */
export function nameFromStudentRecord(
  student: StudentSummary,
  relationship: ParentRelationship | undefined,
): PersonName | undefined {
  const {father_first_name, mother_first_name, mother_last_name, user} = student
  const [first, last] =
    relationship === 'Father'
      ? [father_first_name, user.last_name]
      : relationship === 'Mother'
        ? [mother_first_name, mother_last_name]
        : []
  const first_name = first?.trim()
  return first_name ? {first_name, last_name: last?.trim() ?? ''} : undefined
}
