import {unsentEntries} from '#/components/useUnsentEntries'

/** Marks that are being entered for an assessment, or for a day of a series. */
export const unsentGrades = unsentEntries<
  {
    readonly subjectId: string
    readonly sectionId: string | undefined
    readonly termId: string | undefined
    readonly marked: string
    readonly day: string | undefined
  },
  string
>('grades')
