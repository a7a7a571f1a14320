import type {IconShape} from '#/components/Icon'
import {alarmIcon} from '#/icons/alarmIcon'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {brainIcon} from '#/icons/brainIcon'
import {busIcon} from '#/icons/busIcon'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {chartBarHorizontalIcon} from '#/icons/chartBarHorizontalIcon'
import {confettiIcon} from '#/icons/confettiIcon'
import {examIcon} from '#/icons/examIcon'
import {lockIcon} from '#/icons/lockIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {sparkleIcon} from '#/icons/sparkleIcon'
import {starIcon} from '#/icons/starIcon'
import {trophyIcon} from '#/icons/trophyIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {warningIcon} from '#/icons/warningIcon'
import type {TextKey} from '#/shell/texts/Texts'

/** The groups of types; those of one group stand together, in this order. */
export const postTypeGroups = ['academic', 'event', 'prompt', 'behavior', 'warning', 'internal'] as const
export type PostTypeGroup = (typeof postTypeGroups)[number]

interface PostTypeLook {
  readonly label: TextKey
  readonly icon: IconShape
  readonly group: PostTypeGroup
}

/** The types of announcement that every school has, in their fixed order. */
export const builtInPostTypes = {
  GENERAL: {label: 'General', icon: megaphoneSimpleIcon, group: 'academic'},
  ASSESSMENT: {label: 'post.type.assessment', icon: examIcon, group: 'academic'},
  EVENT: {label: 'post.type.event', icon: confettiIcon, group: 'event'},
  TRIP: {label: 'post.type.trip', icon: busIcon, group: 'event'},
  MEETING: {label: 'post.type.meeting', icon: usersThreeIcon, group: 'event'},
  WARNING: {label: 'Warning', icon: warningIcon, group: 'warning'},
  BEHAVIOR: {label: 'post.type.behavior', icon: brainIcon, group: 'behavior'},
  NOTES_SKILLS: {label: 'post.type.notesSkills', icon: sparkleIcon, group: 'behavior'},
  ACTIVITY: {label: 'post.type.activity', icon: confettiIcon, group: 'event'},
  LESSON_SUMMARY: {label: 'post.type.lessonSummary', icon: bookOpenIcon, group: 'academic'},
  DAY_SUMMARY: {label: 'post.type.daySummary', icon: calendarCheckIcon, group: 'academic'},
  WEEK_SUMMARY: {label: 'post.type.weekSummary', icon: calendarDotsIcon, group: 'academic'},
  REMINDER: {label: 'post.type.reminder', icon: alarmIcon, group: 'prompt'},
  POINTS_CHALLENGE: {label: 'post.type.pointsChallenge', icon: trophyIcon, group: 'prompt'},
  RATING: {label: 'post.type.rating', icon: starIcon, group: 'prompt'},
  POLL: {label: 'post.type.poll', icon: chartBarHorizontalIcon, group: 'prompt'},
  INTERNAL: {label: 'post.type.internal', icon: lockIcon, group: 'internal'},
} as const satisfies {readonly [type: string]: PostTypeLook}

export type BuiltInPostType = keyof typeof builtInPostTypes

export const builtInPostTypeOrder = Object.keys(builtInPostTypes) as readonly BuiltInPostType[]
