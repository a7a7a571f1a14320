import {currentPostTypeValue} from '#/features/announcement-composer/composerRules'
import type {ComposerPresets} from '#/features/announcement-composer/composerStart'
import {
  type AnnouncementComposerState,
  initialComposerState,
} from '#/features/announcement-composer/composerState'
import type {ExistingAttachment} from '#/school/files/AttachmentUploadCubit'
import {Unsent} from '#/session/Unsent'

/** Of one that the school has already, what was changed and nothing else: others may change the rest meanwhile. */
export interface WrittenAnnouncement {
  /** Null is what was emptied: the device keeps nothing that is undefined. */
  readonly draft: {readonly [Field in keyof AnnouncementComposerState]?: unknown}
  readonly body?: string | undefined
  /** Files that have been uploaded. */
  readonly files?: readonly ExistingAttachment[] | undefined
  /** The router's key of the page on which it was written. */
  readonly page?: number | undefined
}

export const unsentAnnouncements = new Unsent<{readonly editedId?: string}, WrittenAnnouncement>(
  'announcement',
)

/** Whether somebody asks for it now: for one of this type, and about this child or assessment where they say so. */
export function isAskedFor(
  {draft, body, files = []}: WrittenAnnouncement,
  presets: ComposerPresets,
): boolean {
  const written = {...initialComposerState, ...draft} as AnnouncementComposerState
  const {title, place, challengeReward, pollOptions, selectedStudents, selectedSubjects} = written
  const texts = [title, body, place, challengeReward, ...pollOptions.map(({label}) => label)]
  const asked = [
    [presets.type ?? 'GENERAL', currentPostTypeValue(written)],
    [presets.studentUserId, selectedStudents.map(({id}) => id).join()],
    [presets.subjectId, selectedSubjects.map(({id}) => id).join()],
    [presets.assessmentId, written.assessmentId],
  ]
  const isBegun = texts.some(text => text?.trim()) || files.length > 0
  return isBegun && asked.every(([wanted, there]) => !wanted || wanted === there)
}
