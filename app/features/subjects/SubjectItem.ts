import type {SubjectFields} from '#/features/subjects/fragments.generated'

export type SubjectItem = SubjectFields

/** Whether the subject is taught in this term. One that runs all year names each of its terms. */
export const subjectCoversTerm = ({terms}: SubjectItem, termId: string | undefined): boolean =>
  terms.some(({id}) => id === termId)
