import {useWindowDimensions} from 'react-native'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {contentWidth} from '#/components/screenSize'
import {GalleryCubit} from '#/features/gallery/GalleryCubit'
import {imagesIcon} from '#/icons/imagesIcon'
import {fetchAttachment, openAttachment} from '#/school/files/openAttachment'
import {StoredAttachmentThumbnail} from '#/school/files/StoredAttachmentThumbnail'
import {useAutoSave} from '#/school/files/useAutoSave'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

const widestTile = 160

/** The photos and videos that the school has chosen to show. */
export function GalleryScreen() {
  const {t} = useTexts()
  const {width} = useWindowDimensions()
  const gallery = useHolder(GalleryCubit)
  const {items} = useHolderState(gallery, state => state.items)
  useLoad(() => gallery.loadGallery())
  useAutoSave(items, 'GalleryGrid')

  return (
    <Screen title={t('Photo Gallery')}>
      <HolderList
        holder={gallery}
        part="items"
        reloadsOnReturn={false}
        columns={Math.ceil(Math.min(width, contentWidth) / widestTile)}
        rowHeight={widestTile}
        nameOf={item => [items.indexOf(item) + 1, item.title].filter(Boolean).join(', ')}
        empty={{icon: imagesIcon, message: t('No photos'), detail: t('gallery.emptyHint')}}
        row={item => (
          <StoredAttachmentThumbnail
            attachment={item}
            onPress={() => openAttachment(item, {others: items, title: item.title})}
            onDownload={() => fetchAttachment(item)}
          />
        )}
      />
    </Screen>
  )
}
