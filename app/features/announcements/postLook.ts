import type {IconShape} from '#/components/Icon'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {postTypeIcon, postTypeIconKeyIcon} from '#/features/post-types/postTypeLook'
import type {AppPalette} from '#/shell/theme/AppPalette'

export const postTypeIconFor = ({type, custom_post_type}: AnnouncementDetails): IconShape =>
  custom_post_type ? postTypeIconKeyIcon(custom_post_type.icon_key) : postTypeIcon(type)

const colorNames: {readonly [type: string]: 'error' | 'brand' | 'indigo' | undefined} = {
  WARNING: 'error',
  HOMEWORK: 'brand',
  CUSTOM: 'brand',
  RATING: 'indigo',
  POLL: 'indigo',
}

export const postColor = ({type}: AnnouncementDetails, colors: AppPalette): string =>
  colors[colorNames[type] ?? 'warmAccent']
