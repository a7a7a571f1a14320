import {UnsentEntries} from '#/components/unsentEntries'

/** Marks that are being entered for an assessment, or for a day of a series. */
export const unsentGrades = new UnsentEntries<
  {
    readonly subjectId: string
    readonly sectionId: string | undefined
    readonly termId: string | undefined
    readonly marked: string
    readonly day: string | undefined
  },
  string
>('unsent_grades')
