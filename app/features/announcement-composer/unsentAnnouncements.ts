import type {ComposerPresets} from '#/features/announcement-composer/composerStart'
import type {AnnouncementComposerState} from '#/features/announcement-composer/composerState'
import type {ExistingAttachment} from '#/school/files/AttachmentUploadCubit'
import {Unsent} from '#/session/Unsent'

/** Of one that the school has already, what was changed and nothing else: others may change the rest meanwhile. */
export interface WrittenAnnouncement {
  /** Null is what was emptied: the device keeps nothing that is undefined. */
  readonly draft: {readonly [Field in keyof AnnouncementComposerState]?: unknown}
  readonly body?: string | undefined
  /** Those that the server has. */
  readonly files?: readonly ExistingAttachment[] | undefined
}

/** By what they were begun with: one about a child does not come back in place of another. */
export const unsentAnnouncements = new Unsent<
  Omit<ComposerPresets, 'type'> | {readonly editedId: string},
  WrittenAnnouncement
>('announcement')
