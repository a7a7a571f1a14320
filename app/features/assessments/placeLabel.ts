import type {Semester} from '#/api/types.generated'
import {termKindLabel} from '#/components/format/termLabels'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import type {Texts} from '#/shell/texts/Texts'

/** The subject, its grade and its term, as far as they are known. */
export const placeLabel = (subject: SubjectItem | undefined, semester: Semester | undefined, texts: Texts) =>
  [subject?.name, subject?.grade?.name, semester && termKindLabel(semester, texts)]
    .filter(Boolean)
    .join(' · ')
