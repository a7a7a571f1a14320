import {unsentEntries} from '#/components/useUnsentEntries'

/** An assessment of a class, or a day of a series. */
export interface MarkedPlace {
  readonly subjectId: string
  readonly sectionId: string | undefined
  readonly termId: string | undefined
  readonly marked: string
  readonly day: string | undefined
}

/** Marks that are entered and not saved. */
export const unsentGrades = unsentEntries<MarkedPlace, string>('grades')
