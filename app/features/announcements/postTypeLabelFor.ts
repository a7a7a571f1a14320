import {localizedTextFor} from '#/components/format/localizedTextFor'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {postTypeLabel} from '#/features/post-types/postTypeLook'
import type {Texts} from '#/shell/texts/Texts'

/** The announcement's type; the school's own types by their names. */
export const postTypeLabelFor = ({type, custom_post_type}: AnnouncementDetails, texts: Texts): string =>
  custom_post_type ? localizedTextFor(custom_post_type.name, texts.language) : postTypeLabel(type, texts)
