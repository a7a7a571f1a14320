import {type CompressImage, scaleFor} from '#/platform/image-compression/compressImage'
import {BrowserFile} from '#/platform/local-files/index.web'

export const compressImage: CompressImage = async (image, {type, quality, shorterSide}) => {
  const picture = await createImageBitmap((image as BrowserFile).blob)
  const scale = scaleFor(shorterSide, picture)
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  const context = canvas.getContext('2d')!
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, type, quality / 100))
  // A browser that cannot write a type writes another one instead.
  if (blob?.type !== type) throw new Error(`This browser cannot write ${type}`)
  return new BrowserFile(blob, image.name)
}
