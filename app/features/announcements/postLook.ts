import type {IconShape} from '#/components/Icon'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {postTypeIcon, postTypeIconKeyIcon} from '#/features/post-types/postTypeLook'
import type {TextKey} from '#/shell/texts/Texts'
import type {Colors} from '#/shell/theme/colors'

export const postIcon = ({type, custom_post_type}: AnnouncementDetails): IconShape =>
  custom_post_type ? postTypeIconKeyIcon(custom_post_type.icon_key) : postTypeIcon(type)

const colorNames: {readonly [type: string]: 'error' | 'brand' | 'indigo' | undefined} = {
  WARNING: 'error',
  HOMEWORK: 'brand',
  CUSTOM: 'brand',
  RATING: 'indigo',
  POLL: 'indigo',
}

export const postColor = ({type}: AnnouncementDetails, colors: Colors): string =>
  colors[colorNames[type] ?? 'warmAccent']

const dateLabels: {readonly [type: string]: TextKey | undefined} = {
  ASSESSMENT: 'post.date.assessment',
  HOMEWORK: 'post.date.submission',
  PROJECT: 'post.date.submission',
  EXAM: 'post.date.exam',
  EVENT: 'post.date.event',
  TRIP: 'post.date.event',
  MEETING: 'post.date.event',
  ACTIVITY: 'post.date.event',
  REMINDER: 'post.date.reminder',
}

/** What happens on the day that an announcement names. */
export const dueDateLabel = ({type}: AnnouncementDetails): TextKey => dateLabels[type] ?? 'post.date.generic'
