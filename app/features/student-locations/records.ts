import type {MissingLocationStudentFields} from '#/features/students/fragments.generated'
import {fullNameOf} from '#/session/fullNameOf'

type LocatedStudent = Pick<MissingLocationStudentFields, 'user' | 'grade' | 'section'>

/** Never empty. */
export const studentName = ({user}: LocatedStudent): string => fullNameOf(user) || '—'

/** `الصف الخامس — أ`; empty without a class. */
export const studentPlace = ({grade, section}: LocatedStudent): string =>
  [grade?.name ?? section?.grade?.name, section?.name].filter(Boolean).join(' — ')
