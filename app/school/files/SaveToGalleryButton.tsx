/*
 * Shows a button that copies one attachment to the gallery and reports the result in a snackbar.
 * While the copy runs, a spinner takes the button's place, so a second tap cannot start another.
 * The button is absent when the session does not allow saving.
 */
import {useState} from 'react'
import {View} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {IconButton} from '#/components/IconButton'
import {Spinner} from '#/components/Spinner'
import {downloadSimpleIcon} from '#/icons/downloadSimpleIcon'
import {isVideo} from '#/school/files/fileNames'
import type {DownloadRequest} from '#/school/files/LocalFileStore'
import {saveAttachmentToGallery} from '#/school/files/saveAttachmentToGallery'
import {useSession} from '#/session/useSession'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'

/** Copies a photo or video into the device's own gallery, where the school allows that. */
export function SaveToGalleryButton({attachment}: {attachment: DownloadRequest}) {
  const {t} = useTexts()
  const {saveToGalleryEnabled} = useSession()
  const [isBusy, setIsBusy] = useState(false)
  // Stays below the hooks, which must run in the same order on every render.
  if (!saveToGalleryEnabled) return null

  const save = async () => {
    setIsBusy(true)
    // Success and failure both become a value, so the lines after it run either way and the
    // spinner cannot stay behind.
    const isSaved = await saveAttachmentToGallery(attachment).then(
      () => true,
      () => false,
    )
    setIsBusy(false)
    if (isSaved) showAppSnackbar(translate('attach.saveToGallery.done'), 'success', 4000)
    else {
      const kind = isVideo(attachment.mimeType) ? 'videoFailed' : 'failed'
      showAppSnackbar(translate(`attach.saveToGallery.${kind}`), 'error', 4000)
    }
  }
  if (isBusy) {
    return (
      <View style={{width: 44, height: 44, alignItems: 'center', justifyContent: 'center'}}>
        <Spinner color="#FFFFFF" />
      </View>
    )
  }
  return (
    <IconButton icon={downloadSimpleIcon} label={t('attach.saveToGallery')} color="#FFFFFF" onPress={save} />
  )
}
