import {unsentEntries} from '#/components/useUnsentEntries'
import type {SectionChoice} from '#/features/academic/records'
import type {MarkEntry} from '#/features/attendance/marking'

/** A class that is being marked. */
export const unsentMarks = unsentEntries<{readonly section: SectionChoice; readonly date: string}, MarkEntry>(
  'attendance',
)
