import {View} from 'react-native'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {SectionHeader} from '#/components/SectionHeader'
import {Text} from '#/components/Text'
import {AttachmentChip} from '#/features/announcement-composer/AttachmentChip'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {isStudentOnlyPostType} from '#/features/post-types/targetScopes'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {ComposerAttachmentTile} from '#/school/files/ComposerAttachmentTile'
import {isMedia, isPhoto} from '#/school/files/fileNames'
import {pickComposerAttachments} from '#/school/files/pickComposerAttachments'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolderState, usePage} from '#/state/useHolder'

/** The announcement's photos and files, and which of them the school's gallery shows. */
export function AttachmentsCard() {
  const {t} = useTexts()
  const page = usePage()
  const {composer, draft} = useComposer()
  const {attachments} = composer
  const {drafts} = useHolderState(attachments)
  const isPrivate = isStudentOnlyPostType(draft.postType)
  const media = isPrivate ? [] : drafts.filter(({mimeType}) => isMedia(mimeType))
  const uploadingItemIndex = drafts.findIndex(({status}) => status === 'uploading')
  const add = () => pickComposerAttachments(page, attachments, {inGallery: draft.postType === 'ACTIVITY'})
  return (
    <SectionHeader title={t('ATTACHMENTS')}>
      {drafts.length > 0 ? (
        <View style={[columns.medium, {flexWrap: 'wrap', paddingTop: space.tiny}]}>
          {drafts.map(file => {
            // A photo that was picked just now can be seen.
            const FileView = file.file && isPhoto(file.mimeType) ? ComposerAttachmentTile : AttachmentChip
            return (
              <FileView
                key={file.key}
                draft={file}
                onRemove={() => attachments.remove(file.key)}
                onRetry={() => attachments.retry(file.key)}
              />
            )
          })}
        </View>
      ) : null}
      {media.length > 0 ? (
        <View>
          <CheckRow
            title={t('notif.attach.addAllToGallery')}
            value={media.every(({inGallery}) => inGallery)}
            onChange={value => attachments.setAllInGallery(value)}
          />
          {media.length > 1
            ? media.map(({key, name, inGallery}) => (
                <View key={key} style={{paddingStart: space.large}}>
                  <CheckRow
                    title={name}
                    detail={t('notif.attach.addToGallery')}
                    value={inGallery}
                    onChange={value => attachments.setInGallery(key, value)}
                  />
                </View>
              ))
            : null}
        </View>
      ) : null}
      {uploadingItemIndex >= 0 ? (
        <Text variant="caption" tone="muted" aria-live="polite">
          {t('notif.attach.uploading', {n: uploadingItemIndex + 1, m: drafts.length})}
        </Text>
      ) : null}
      {attachments.room > 0 ? (
        <Button look="tinted" icon={paperclipIcon} label={t('notif.attach.add')} onPress={() => void add()} />
      ) : (
        <Text variant="caption" tone="muted">
          {t('notif.attach.max')}
        </Text>
      )}
    </SectionHeader>
  )
}
