import type {SchoolUserRecord} from '#/features/users/records'
import type {Texts} from '#/shell/texts/Texts'
import type {Colors} from '#/shell/theme/colors'

const roleColors: {readonly [role: string]: string} = {
  GENERAL_SUPERVISOR: '#4527A0',
  SUPERVISOR: '#1A237E',
  TEACHER: '#00796B',
  PARENT: '#E65100',
  DRIVER: '#F9A825',
}

export const roleColor = (role: string, colors: Colors): string => roleColors[role] ?? colors.brand

/** How an account stands, in words and in a colour. One that is no longer in use says so before all else. */
export function accountStatusOf(
  {status, auth}: Pick<SchoolUserRecord, 'status' | 'auth'>,
  texts: Texts,
  colors: Colors,
): {readonly label: string; readonly color: string} {
  if (auth?.deactivated_at) return {label: texts.t('account.deleted.pill'), color: colors.error}
  const word = status.toUpperCase()
  const statusColors: {readonly [status: string]: string} = {
    ACTIVE: colors.success,
    PENDING_APPROVAL: colors.warning,
    SUSPENDED: colors.error,
    REJECTED: colors.error,
  }
  return {label: texts.word(word), color: statusColors[word] ?? colors.mutedText}
}
