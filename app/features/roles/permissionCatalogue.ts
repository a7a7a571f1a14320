import {words} from '#/api/words.generated'
import type {IconShape} from '#/components/Icon'
import {bellIcon} from '#/icons/bellIcon'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {booksIcon} from '#/icons/booksIcon'
import {brainIcon} from '#/icons/brainIcon'
import {buildingsIcon} from '#/icons/buildingsIcon'
import {busIcon} from '#/icons/busIcon'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {certificateIcon} from '#/icons/certificateIcon'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {chatsCircleIcon} from '#/icons/chatsCircleIcon'
import {doorIcon} from '#/icons/doorIcon'
import {examIcon} from '#/icons/examIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {identificationCardIcon} from '#/icons/identificationCardIcon'
import {imagesIcon} from '#/icons/imagesIcon'
import {islandIcon} from '#/icons/islandIcon'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {starIcon} from '#/icons/starIcon'
import {studentIcon} from '#/icons/studentIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {userGearIcon} from '#/icons/userGearIcon'
import {usersIcon} from '#/icons/usersIcon'
import {walletIcon} from '#/icons/walletIcon'
import type {Permission} from '#/session/permissions'
import type {Texts} from '#/shell/texts/Texts'
import type {AppPalette} from '#/shell/theme/AppPalette'

const finance = 'perm.category.finance'

/** Permissions whose category differs from their name. */
const fixedCategories: {readonly [key: string]: string} = {
  EXPENSE_MANAGE: finance,
  FINANCE_SUMMARY_VIEW: finance,
  BUS_STUDENT_ASSIGN: 'Bus',
  BUS_TRIP_OPERATE: 'Bus',
}

/** `Report Card` of `REPORT_CARD_PUBLISH`. */
function permissionCategoryOf(key: string): string {
  const capitalized = (word: string) => word.charAt(0) + word.slice(1).toLowerCase()
  return fixedCategories[key] ?? key.split('_').slice(0, -1).map(capitalized).join(' ')
}

/** Later permissions, which come behind the others. */
const joinedLater: readonly Permission[] = [
  'EXPENSE_MANAGE',
  'FINANCE_SUMMARY_VIEW',
  'BUS_MANAGE',
  'BUS_STUDENT_ASSIGN',
  'BUS_TRIP_OPERATE',
  'BUS_VIEW',
  'NOTIFICATION_SETTINGS_MANAGE',
]

/** All permissions of roles. */
export const permissionKeys: readonly Permission[] = [
  ...words.PermissionAction.filter(key => !joinedLater.includes(key)),
  ...joinedLater,
]

export interface PermissionGroup {
  readonly category: string
  readonly keys: readonly string[]
}

/** The permissions by category; the categories in the order of their names. */
export function groupPermissionsByCategory(keys: readonly string[]): readonly PermissionGroup[] {
  const groups = new Map<string, string[]>()
  for (const key of keys) {
    const category = permissionCategoryOf(key)
    groups.set(category, [...(groups.get(category) ?? []), key])
  }
  return [...groups]
    .sort(([one], [other]) => (one < other ? -1 : 1))
    .map(([category, ofCategory]) => ({category, keys: ofCategory}))
}

const icons: {readonly [category: string]: IconShape} = {
  Assessment: examIcon,
  Attendance: userCheckIcon,
  Behavior: brainIcon,
  Bus: busIcon,
  Enrollment: identificationCardIcon,
  Gallery: imagesIcon,
  Grade: graduationCapIcon,
  Holiday: islandIcon,
  Mark: starIcon,
  Message: chatsCircleIcon,
  Notification: bellIcon,
  'Notification Settings': bellRingingIcon,
  'Report Card': certificateIcon,
  Role: shieldCheckIcon,
  Schedule: calendarBlankIcon,
  School: buildingsIcon,
  Section: doorIcon,
  Student: studentIcon,
  Subject: booksIcon,
  'Teaching Assignment': chalkboardTeacherIcon,
  Tuition: handCoinsIcon,
  User: usersIcon,
  'User Role': userGearIcon,
  [finance]: walletIcon,
}

export const permissionCategoryIcon = (category: string): IconShape => icons[category] ?? shieldCheckIcon

/** By the kind of action. Who may manage something may often delete it, too. */
export function permissionColor(key: string, colors: AppPalette): string {
  const ofAction: {readonly [action: string]: string} = {
    CREATE: colors.brand,
    INVITE: colors.brand,
    VIEW: colors.info,
    UPDATE: colors.amber,
    ASSIGN: colors.amber,
    MANAGE: colors.warning,
    SETTINGS: colors.warning,
    DELETE: colors.error,
    REMOVE: colors.error,
  }
  return ofAction[key.split('_').at(-1)!] ?? colors.indigo
}

export const permissionCategoryLabel = (category: string, {word}: Texts): string =>
  category === finance ? word(finance) : category && word(`perm.category.${category}`)

/** The text for a permission. An unknown one keeps the server's word. */
export function permissionLabel(key: string, {word}: Texts): string {
  const label = word(`perm.${key}`)
  return label === `perm.${key}` ? key : label
}
