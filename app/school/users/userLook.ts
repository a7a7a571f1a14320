import type {SchoolUserRecord} from '#/school/users/records'
import type {Texts} from '#/shell/texts/Texts'
import type {AppPalette} from '#/shell/theme/AppPalette'

const roleColors: {readonly [role: string]: string} = {
  GENERAL_SUPERVISOR: '#4527A0',
  SUPERVISOR: '#1A237E',
  TEACHER: '#00796B',
  PARENT: '#E65100',
  DRIVER: '#F9A825',
}

export const roleColor = (role: string, colors: AppPalette): string => roleColors[role] ?? colors.brand

interface Look {
  readonly label: string
  readonly color: string
}

/** An account's state in a list. One that is no longer in use says so first. */
export const accountLook = (user: SchoolUserRecord, texts: Texts, colors: AppPalette): Look =>
  user.auth?.deactivated_at
    ? {label: texts.t('account.deleted.pill'), color: colors.error}
    : accountStatusLook(user, texts, colors)

/** The school's decision on an account, whether or not the account is in use. */
export function accountStatusLook({status}: SchoolUserRecord, texts: Texts, colors: AppPalette): Look {
  const word = status.toUpperCase()
  const statusColors: {readonly [status: string]: string} = {
    ACTIVE: colors.success,
    PENDING_APPROVAL: colors.warning,
    SUSPENDED: colors.error,
    REJECTED: colors.error,
  }
  return {label: texts.word(word), color: statusColors[word] ?? colors.mutedText}
}
