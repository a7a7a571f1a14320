import {checkIcon} from '#/icons/checkIcon'
import {hourglassIcon} from '#/icons/hourglassIcon'
import {xIcon} from '#/icons/xIcon'

const looks = {
  APPROVED: {label: 'Approved', color: '#10B981', icon: checkIcon},
  REJECTED: {label: 'Rejected', color: '#EF4444', icon: xIcon},
  PENDING: {label: 'Pending', color: '#F59E0B', icon: hourglassIcon},
} as const

/** The look of an excuse's status; an unknown one counts as undecided. */
export const excuseStatusLook = (status: string) => looks[status as keyof typeof looks] ?? looks.PENDING
