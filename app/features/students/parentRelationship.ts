import type {Texts} from '#/shell/texts/Texts'

/** What a parent can be to a student. For "Other" a word of the user's own is kept. */
export const parentRelationships = ['Father', 'Mother', 'Guardian', 'Other'] as const

export type ParentRelationship = (typeof parentRelationships)[number]

const standard: readonly string[] = ['Father', 'Mother', 'Guardian']

export const isStandardParentRelationship = (relationship: string): boolean => standard.includes(relationship)

/** What is kept of a choice; undefined when nothing was chosen, or nothing typed for "Other". */
export const resolveRelationshipText = (
  relationship: ParentRelationship | undefined,
  typed: string,
): string | undefined => (relationship === 'Other' ? typed.trim() || undefined : relationship)

/** A student has one father and one mother: what the other parents are already, nobody else can be. */
export const takenParentRelationships = (
  relationships: readonly (string | null | undefined)[],
): ReadonlySet<string> =>
  new Set(relationships.filter(one => one === 'Father' || one === 'Mother') as readonly string[])

/** How a kept relationship is read; undefined when there is none. */
export function relationshipLabel(relationship: string | null | undefined, texts: Texts): string | undefined {
  const word = relationship?.trim()
  if (!word) return undefined
  return isStandardParentRelationship(word) ? texts.word(word) : word
}
