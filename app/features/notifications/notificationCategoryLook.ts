/*
 * Gives a notification's category the text key and icon that stand for it on screen. The lookup
 * reads one constant table keyed by the category string, and a category without a row gets the
 * bell look instead of undefined. Nothing here changes at run time, so a new category needs only
 * its row in the table.
 */
import type {IconShape} from '#/components/Icon'
import {bellIcon} from '#/icons/bellIcon'
import {brainIcon} from '#/icons/brainIcon'
import {busIcon} from '#/icons/busIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {calendarXIcon} from '#/icons/calendarXIcon'
import {chartBarIcon} from '#/icons/chartBarIcon'
import {chatsCircleIcon} from '#/icons/chatsCircleIcon'
import {chatTextIcon} from '#/icons/chatTextIcon'
import {examIcon} from '#/icons/examIcon'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {handHeartIcon} from '#/icons/handHeartIcon'
import {imagesIcon} from '#/icons/imagesIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {starIcon} from '#/icons/starIcon'
import {trophyIcon} from '#/icons/trophyIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {userIcon} from '#/icons/userIcon'
import type {TextKey} from '#/shell/texts/Texts'

interface CategoryLook {
  /**
   * A key into the texts, not the words themselves, so whoever draws the look still has to
   * translate it.
   */
  readonly label: TextKey
  readonly icon: IconShape
}

/**
 * The index type admits undefined, so the compiler makes the lookup deal with a category that has
 * no row. Keys must match exactly: 'GRADE' finds the star, while 'grade' ends at the bell.
 */
const looks: {readonly [category: string]: CategoryLook | undefined} = {
  ATTENDANCE: {label: 'notif.cat.attendance', icon: listChecksIcon},
  BEHAVIOR: {label: 'notif.cat.behavior', icon: brainIcon},
  GRADE: {label: 'notif.cat.grade', icon: starIcon},
  REPORT_CARD: {label: 'notif.cat.reportcard', icon: chartBarIcon},
  EXAM: {label: 'notif.cat.exam', icon: examIcon},
  EXCUSE: {label: 'notif.cat.excuse', icon: calendarXIcon},
  FEES: {label: 'notif.cat.fees', icon: handCoinsIcon},
  ENROLLMENT: {label: 'notif.cat.enrollment', icon: userCheckIcon},
  FEEDBACK: {label: 'notif.cat.feedback', icon: chatTextIcon},
  MESSAGE: {label: 'notif.cat.message', icon: chatsCircleIcon},
  GALLERY: {label: 'notif.cat.gallery', icon: imagesIcon},
  SCHEDULE: {label: 'notif.cat.schedule', icon: calendarDotsIcon},
  ACCOUNT: {label: 'notif.cat.account', icon: userIcon},
  BUS: {label: 'notif.cat.bus', icon: busIcon},
  ANNOUNCEMENT: {label: 'notif.cat.announcement', icon: megaphoneSimpleIcon},
  HOME_POSITIVE: {label: 'notif.cat.homePositive', icon: handHeartIcon},
  CHALLENGE: {label: 'notif.cat.challenge', icon: trophyIcon},
}

/**
 * Stands in for categories that the table does not know, so that their notifications can still be
 * drawn.
 */
const otherLook: CategoryLook = {label: 'notif.cat.other', icon: bellIcon}

/** The name, icon and colour of a category, also of an unknown one. */
export const notificationCategoryLook = (category: string): CategoryLook => looks[category] ?? otherLook
