import {unsentEntries} from '#/components/useUnsentEntries'
import type {MarkEntry} from '#/features/attendance/marking'
import type {SectionChoice} from '#/school/academic/records'

/** A class that is being marked. */
export interface KeptClass {
  readonly section: SectionChoice
  readonly date: string
}

export const unsentMarks = unsentEntries<KeptClass, MarkEntry>('attendance')
