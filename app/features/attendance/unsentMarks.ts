import {unsentEntries} from '#/components/useUnsentEntries'
import type {MarkEntry} from '#/features/attendance/marking'
import type {SectionChoice} from '#/school/academic/records'

/** A class that is being marked. */
export const unsentMarks = unsentEntries<{readonly section: SectionChoice; readonly date: string}, MarkEntry>(
  'attendance',
)
