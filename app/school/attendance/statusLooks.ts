import type {IconShape} from '#/components/Icon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {clockIcon} from '#/icons/clockIcon'
import {infoIcon} from '#/icons/infoIcon'
import {xCircleIcon} from '#/icons/xCircleIcon'
import type {TextKey} from '#/shell/texts/Texts'
import type {AppPalette} from '#/shell/theme/AppPalette'

export type MarkStatus = 'PRESENT' | 'LATE' | 'EXCUSED_ABSENCE' | 'UNEXCUSED_ABSENCE'

interface StatusLook {
  readonly letter: TextKey
  readonly label: TextKey
  readonly icon: IconShape
  readonly color: 'brand' | 'amber' | 'mutedText' | 'error'
}

const looks: {readonly [status in MarkStatus]: StatusLook} = {
  PRESENT: {letter: 'status.letter.present', label: 'Present', icon: checkCircleIcon, color: 'brand'},
  LATE: {letter: 'status.letter.late', label: 'Late', icon: clockIcon, color: 'amber'},
  EXCUSED_ABSENCE: {
    letter: 'status.letter.excused',
    label: 'attendance.excusedFull',
    icon: infoIcon,
    color: 'mutedText',
  },
  UNEXCUSED_ABSENCE: {
    letter: 'status.letter.unexcused',
    label: 'attendance.unexcusedFull',
    icon: xCircleIcon,
    color: 'error',
  },
}

export const markStatuses = Object.keys(looks) as readonly MarkStatus[]

/** The text, icon and colour of a status; undefined for one that the program does not know. */
export const statusLook = (status: string | undefined): StatusLook | undefined => looks[status as MarkStatus]

export const statusColor = (status: string | undefined, colors: AppPalette): string =>
  colors[statusLook(status)?.color ?? 'mutedText']
