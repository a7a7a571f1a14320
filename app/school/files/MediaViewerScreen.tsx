/*
 * Shows a list of photos as pages that can be swiped and enlarged, under a bar with a counter and
 * a save button. One index ties these together: the pager reports a change, and the title, the
 * saved photo and the set of loaded pages follow from it.
 */
import {useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Spinner} from '#/components/Spinner'
import {imageBrokenIcon} from '#/icons/imageBrokenIcon'
import {Pager} from '#/platform/pager'
import {Picture} from '#/platform/picture'
import type {SavedAttachment} from '#/school/files/localFileIndex'
import {MediaTopBar} from '#/school/files/MediaTopBar'
import {SaveToGalleryButton} from '#/school/files/SaveToGalleryButton'
import {Zoomable} from '#/school/files/Zoomable'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'

/**
 * The list must not be empty and the index must lie within it, since the screen reads the photo at
 * that place unchecked.
 */
export interface ViewedPhotos {
  readonly photos: readonly SavedAttachment[]
  /** The file to begin with. */
  readonly initialIndex: number
}

/** Photos of this device over the whole screen, one at a time. */
export function MediaViewerScreen({extra: {photos, initialIndex}}: ScreenProps<ViewedPhotos>) {
  const {t, direction} = useTexts()
  // The initial index counts only at the first render; later the pager alone moves it.
  const [index, setIndex] = useState(initialIndex)
  // Places count from 0 but are shown from 1: index 0 of 3 photos gives n = 1, m = 3. A single
  // photo gets no counter.
  const title = photos.length > 1 ? t('media.preview.counter', {n: index + 1, m: photos.length}) : undefined
  // At index 3 only pages 2, 3 and 4 hold a photo. The others are empty views that keep their
  // place, so page numbers still match the list. The save button's key gives each photo a fresh
  // button, without state from the last one.
  return (
    <View style={{flex: 1, backgroundColor: '#000000'}}>
      <MediaTopBar title={title} action={<SaveToGalleryButton key={index} attachment={photos[index]!} />} />
      <View role="main" style={{flex: 1}}>
        <Pager
          label={t('Media')}
          index={index}
          onChange={setIndex}
          direction={direction}
          autoFocus
          pages={photos.map((photo, place) =>
            // Each takes megabytes of the phone's memory.
            Math.abs(place - index) > 1 ? (
              <View key={photo.fileId} />
            ) : (
              <Zoomable key={photo.fileId} most={2.5}>
                {enlarged => <FullPhoto photo={photo} enlarged={enlarged} />}
              </Zoomable>
            ),
          )}
        />
      </View>
    </View>
  )
}

function FullPhoto({photo, enlarged}: {photo: SavedAttachment; enlarged: number}) {
  // A photo that failed is tried again only once its page is mounted anew, for instance after
  // swiping two pages away and back.
  const [status, setStatus] = useState<'loading' | 'shown' | 'broken'>('loading')
  return (
    <>
      {status === 'broken' ? null : (
        <Picture
          source={photo.file.uri}
          fit="contain"
          enlarged={enlarged}
          label={photo.filename}
          onLoad={() => setStatus('shown')}
          onError={() => setStatus('broken')}
          style={{flex: 1}}
        />
      )}
      {status === 'shown' ? null : (
        <View style={[StyleSheet.absoluteFill, {alignItems: 'center', justifyContent: 'center'}]}>
          {status === 'loading' ? (
            <Spinner color="#FFFFFF" />
          ) : (
            <Icon icon={imageBrokenIcon} size={48} color="#FFFFFF8A" />
          )}
        </View>
      )}
    </>
  )
}
