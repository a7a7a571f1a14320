import type {ComposerPresets} from '#/features/announcement-composer/composerStart'
import type {AnnouncementComposerState} from '#/features/announcement-composer/composerState'
import type {ExistingAttachment} from '#/features/files/AttachmentUploadCubit'
import {Unsent} from '#/session/Unsent'

/** Of one that the school has already, what was changed and nothing else: others may change the rest meanwhile. */
export interface WrittenAnnouncement {
  readonly draft: Partial<AnnouncementComposerState>
  readonly body?: string | undefined
  /** Those that the server has. */
  readonly files?: readonly ExistingAttachment[] | undefined
}

/** By what they were begun with: one about a child does not come back in place of another. */
export const unsentAnnouncements = new Unsent<
  Omit<ComposerPresets, 'type'> | {readonly editedId: string},
  WrittenAnnouncement
>('announcement')
