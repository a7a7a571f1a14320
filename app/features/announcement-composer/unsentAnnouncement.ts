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

interface Kept extends UnsentAnnouncement {
  readonly owner: string
}

const key = 'unsent_announcement'

function kept(owner: string): Kept | undefined {
  try {
    const unsent: Kept | null = JSON.parse(preferences.get(key) ?? 'null')
    return unsent?.owner === owner ? unsent : undefined
  } catch {
    return undefined
  }
}

export function keepUnsent(owner: string, unsent: UnsentAnnouncement): void {
  const entry: Kept = {owner, ...unsent}
  preferences.set(key, JSON.stringify(entry)).catch(() => {})
}

export function takeUnsent(owner: string): UnsentAnnouncement | undefined {
  const unsent = kept(owner)
  // An update may have brought further fields.
  return unsent && {...unsent, draft: {...initialComposerState, ...unsent.draft}}
}

export function forgetUnsent(owner: string): void {
  if (kept(owner)) preferences.remove(key).catch(() => {})
}
