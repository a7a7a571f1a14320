import {
  type AnnouncementComposerState,
  initialComposerState,
} from '#/features/announcement-composer/composerState'
import type {ExistingAttachment} from '#/features/files/AttachmentUploadCubit'
import {preferences} from '#/platform/preferences'

/**
 * What somebody had written when the phone ended the program, the session ran out, or the announcement could not be
 * sent after its page was left.
 */
interface UnsentAnnouncement {
  readonly draft: AnnouncementComposerState
  readonly body: string | undefined
  /** Those that the server has. */
  readonly files: readonly ExistingAttachment[]
}

/** Whoever works in two schools is somebody else in each of them. */
const keyOf = (owner: string) => `unsent_announcement.${owner}`

export function keepUnsent(owner: string, unsent: UnsentAnnouncement): void {
  preferences.set(keyOf(owner), JSON.stringify(unsent)).catch(() => {})
}

export function takeUnsent(owner: string): UnsentAnnouncement | undefined {
  try {
    const unsent: UnsentAnnouncement | null = JSON.parse(preferences.get(keyOf(owner)) ?? 'null')
    // An update may have brought further fields.
    return unsent ? {...unsent, draft: {...initialComposerState, ...unsent.draft}} : undefined
  } catch {
    return undefined
  }
}

export function forgetUnsent(owner: string): void {
  preferences.remove(keyOf(owner)).catch(() => {})
}
