import type {SaveToPhotoLibrary} from '#/platform/photo-library/saveToPhotoLibrary'

/** A browser has no photo library: the file goes where its downloads go. */
export const saveToPhotoLibrary: SaveToPhotoLibrary = async ({uri}, name) => {
  Object.assign(document.createElement('a'), {href: uri, download: name}).click()
}
