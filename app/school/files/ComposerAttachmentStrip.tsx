import {ScrollView} from 'react-native'
import {sidewaysBar} from '#/platform/scroll-bar'
import type {AttachmentUploadCubit} from '#/school/files/AttachmentUploadCubit'
import {ComposerAttachmentTile} from '#/school/files/ComposerAttachmentTile'
import {space} from '#/shell/theme/measures'
import {useHolderState} from '#/state/useHolder'

/** The files of a message that is being written; nothing while there are none. */
export function ComposerAttachmentStrip({attachments}: {attachments: AttachmentUploadCubit}) {
  const {drafts} = useHolderState(attachments)
  if (drafts.length === 0) return null
  return (
    <ScrollView
      horizontal
      {...sidewaysBar}
      style={{flexGrow: 0}}
      contentContainerStyle={{gap: space.small, padding: space.small}}
    >
      {drafts.map(draft => (
        <ComposerAttachmentTile
          key={draft.key}
          draft={draft}
          onRemove={() => attachments.remove(draft.key)}
          onRetry={() => attachments.retry(draft.key)}
        />
      ))}
    </ScrollView>
  )
}
