import {
  type CompressImage,
  scaleFor,
  type WritableImageType,
} from '#/platform/image-compression/compressImage'
import {adoptTemporaryFile} from '#/platform/local-files'

const formats: {readonly [type in WritableImageType]: 'JPEG' | 'PNG' | 'WEBP'} = {
  'image/jpeg': 'JPEG',
  'image/png': 'PNG',
  'image/webp': 'WEBP',
}

export const compressImage: CompressImage = async (image, {type, quality, shorterSide}) => {
  const {ImageManipulator, SaveFormat} = await import('expo-image-manipulator')
  // A decoded photo takes tens of megabytes: too much to wait for the garbage collector.
  const used: {release(): void}[] = []
  const use = <Holder extends {release(): void}>(holder: Holder): Holder => {
    used.push(holder)
    return holder
  }
  try {
    const original = use(await use(ImageManipulator.manipulate(image.uri)).renderAsync())
    const scale = scaleFor(shorterSide, original)
    const change = use(ImageManipulator.manipulate(original))
    if (scale < 1) change.resize({width: Math.round(original.width * scale)})
    const result = use(await change.renderAsync())
    const {uri} = await result.saveAsync({format: SaveFormat[formats[type]], compress: quality / 100})
    return await adoptTemporaryFile(uri, image.name)
  } finally {
    for (const holder of used) holder.release()
  }
}
