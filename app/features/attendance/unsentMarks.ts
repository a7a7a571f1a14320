import {UnsentEntries} from '#/components/unsentEntries'
import type {SectionChoice} from '#/features/academic/records'
import type {MarkEntry} from '#/features/attendance/marking'

/** A class that is being marked. */
export const unsentMarks = new UnsentEntries<
  {readonly section: SectionChoice; readonly date: string},
  MarkEntry
>('unsent_attendance')
