import {isolatedName} from '#/components/format/isolatedText'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import type {Texts} from '#/shell/texts/Texts'

/** One person may be several things in a school, by the same name. */
export const nameWithRole = (user: SchoolUserRecord, texts: Texts): string =>
  `${isolatedName(staffDisplayName(user))} (${userRoleLabel(user.role, texts)})`
