import {useEffect, useState} from 'react'
import {ScrollView, useWindowDimensions} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {cameraIcon} from '#/icons/cameraIcon'
import {fileTextIcon} from '#/icons/fileTextIcon'
import {imagesIcon} from '#/icons/imagesIcon'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {picker} from '#/platform/picker'
import {pickFor, takeLostPick} from '#/school/files/lostPick'
import {openFilesScreen} from '#/school/files/openFilesScreen'
import {PickSourceTile} from '#/school/files/PickSourceTile'
import {pickGalleryMedia} from '#/school/files/pickGalleryMedia'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {usePage} from '#/state/useHolder'

/** The files that the user has chosen to attach. */
export interface AttachmentPick {
  readonly files: readonly LocalFile[]
  /** Photos among them are sent as they are, like any other file. */
  readonly asDocuments: boolean
}

/** Asks from where to attach: the gallery, the camera or the device's files. */
export function AttachmentSourceSheet({
  limit,
  onPick,
}: {
  limit: number
  onPick: (pick: AttachmentPick) => void
}) {
  const {t} = useTexts()
  const {height} = useWindowDimensions()
  const page = usePage()
  const [below] = useState(() => service(Router).current!)
  useEffect(() => {
    takeLostPick(below).then(
      files => {
        if (files?.length) onPick({files, asDocuments: false})
        else if (files) showAppSnackbar(t('attach.closedMeanwhile'), 'warning')
      },
      () => {},
    )
  }, [])

  /** Somebody who turns back, or refuses the camera, finds the sheet still open. */
  const offer = (pick: () => Promise<AttachmentPick | undefined>) => async () => {
    const picked = await pickFor(below, pick).catch(() => undefined)
    if (picked && picked.files.length > 0) onPick(picked)
  }
  const pickFromCamera = async () => {
    const photo = await picker.takePhoto()
    return photo && {files: [photo], asDocuments: false}
  }
  return (
    <ScrollView
      role="group"
      aria-label={t('notif.attach.add')}
      style={{maxHeight: height * 0.75, flexGrow: 0}}
    >
      <PickSourceTile
        icon={imagesIcon}
        title={t('attach.option.gallery')}
        subtitle={t('attach.option.gallery.sub')}
        onPress={offer(async () => ({files: await pickGalleryMedia(limit), asDocuments: false}))}
      />
      <PickSourceTile
        icon={cameraIcon}
        title={t('attach.option.camera')}
        subtitle={t('attach.option.camera.sub')}
        onPress={offer(pickFromCamera)}
      />
      <PickSourceTile
        icon={fileTextIcon}
        title={t('attach.option.document')}
        subtitle={t('attach.option.document.sub')}
        onPress={offer(() => openFilesScreen(page, limit))}
      />
    </ScrollView>
  )
}
