import type {LocalFile} from '#/platform/local-files/LocalFile'
import {picker} from '#/platform/picker'

/** Photos and videos of the device's gallery; none when the user turns back. */
export async function pickGalleryMedia(limit: number): Promise<readonly LocalFile[]> {
  if (limit < 1) throw new RangeError('limit cannot be lower than 1')
  return picker.pickMedia({limit})
}
