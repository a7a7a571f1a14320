import type {IconShape} from '#/components/Icon'
import type {EnrollmentMode} from '#/features/enrollments/records'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {busIcon} from '#/icons/busIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import type {TextKey} from '#/shell/texts/Texts'

/** What each mode is called, and how it looks. */
export const modes: {
  readonly [mode in EnrollmentMode]: {
    readonly label: TextKey
    readonly icon: IconShape
    readonly color: 'brand' | 'warmAccent' | 'indigo'
  }
} = {
  GRADE: {label: 'enroll.mode.grade', icon: graduationCapIcon, color: 'brand'},
  SUBJECT: {label: 'enroll.mode.subject', icon: bookOpenIcon, color: 'warmAccent'},
  BUS: {label: 'enroll.mode.bus', icon: busIcon, color: 'indigo'},
}
