import {isolatedName} from '#/components/format/isolatedText'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import type {Texts} from '#/shell/texts/Texts'

/** The name with the role: one person may have several accounts in a school. */
export const nameWithRole = (user: SchoolUserRecord, texts: Texts): string =>
  `${isolatedName(staffDisplayName(user))} (${userRoleLabel(user.role, texts)})`
