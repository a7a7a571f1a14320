import type {SubjectFields} from '#/school/subjects/fragments.generated'

export type SubjectItem = SubjectFields

/** Whether the subject is taught in this term. One that runs all year names each of its terms. */
export const subjectCoversTerm = ({terms}: SubjectItem, termId: string | undefined): boolean =>
  terms.some(({id}) => id === termId)

/** The term that a page is to show, and the one for subjects that are not taught then. */
export interface TermWishes {
  readonly termId: string | undefined
  readonly currentTermId: string | undefined
}

/** The wanted term where the subject is taught then; else the present one, or the subject's first. */
export function termFor(subject: SubjectItem, {termId, currentTermId}: TermWishes): string | undefined {
  const taught = [termId, currentTermId].find(id => subjectCoversTerm(subject, id))
  return taught ?? subject.terms[0]?.id ?? termId
}
